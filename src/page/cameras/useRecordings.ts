/*
 * Searches a camera for the recordings of one day and one source, and hands back the clips with
 * their loading and failure state. Everything that defines a search is folded into one question
 * string, and the stored result carries the question it answers, so a change of day, source or
 * camera hides old clips at once. Both retry and the callback given to useRecovery raise the
 * attempts counter, which makes the effect search again with the same question.
 */
import { useEffect, useState } from 'react';
import { formatNowKey, toStartEnd } from '@/lib/siteTime';
import { readClips, type RecordClip, type RecordSource } from '@/models/cameras/clips';
import type { CameraPlayback } from '@/queries/cameras';
import { useRecovery } from '@/queries/useRecovery';
import { getEZOpenSDKModule } from '@/services/cameraSdk';
import { useSiteStore } from '@/stores/site';
import { hasCameraModule } from './useCameraHome';

type Found = { question: string; clips: RecordClip[]; hasFailed: boolean };

/**
 * One shared array, so clips keeps its identity between renders while there is nothing to show.
 */
const nothing: RecordClip[] = [];

/** The recordings of the chosen day and place. Only the answer to the present question counts. */
export function useRecordings({ deviceSerial, cameraNo }: CameraPlayback, isOn: boolean) {
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  /** Null: today, whichever day that is. */
  const [chosenDay, setDay] = useState<string | null>(null);
  const day = chosenDay ?? formatNowKey('day', siteTimezone);
  const [source, setSource] = useState<RecordSource>('cloud');
  const [attempts, setAttempts] = useState(0);
  const [found, setFound] = useState<Found>({ question: '', clips: nothing, hasFailed: false });
  const question = JSON.stringify([deviceSerial, cameraNo, source, day, siteTimezone]);

  useEffect(() => {
    if (!isOn || !deviceSerial) return undefined;
    let isCurrent = true;
    const { startTime, endTime } = toStartEnd('day', day, day, siteTimezone);
    // Being async, this also turns a synchronous throw into a rejection, and a missing module into
    // an undefined answer for readClips.
    const search = async () => getEZOpenSDKModule()?.searchRecordFiles?.(deviceSerial, cameraNo, source, startTime, endTime);
    search().then(
      (answer) => isCurrent && setFound({ question, clips: readClips(answer, source), hasFailed: false }),
      (error: unknown) => {
        console.warn('[CameraScreen] recordings', error);
        // What was found stays.
        if (isCurrent) setFound((last) => (last.question === question && !last.hasFailed ? last : { question, clips: nothing, hasFailed: true }));
      },
    );
    // An answer that arrives after the question changed or the screen closed is dropped.
    return () => {
      isCurrent = false;
    };
  }, [isOn, question, deviceSerial, cameraNo, source, day, siteTimezone, attempts]);

  const isAnswered = found.question === question;
  const hasFailed = isAnswered && found.hasFailed;
  const searchAgain = () => setAttempts((count) => count + 1);
  useRecovery(isOn && hasFailed, searchAgain);
  return {
    day,
    setDay,
    source,
    setSource,
    isLoading: !isAnswered && deviceSerial !== '' && hasCameraModule(),
    hasFailed,
    clips: isAnswered ? found.clips : nothing,
    retry() {
      // Forgetting the failure first makes the question unanswered again, so loading can show
      // during the new search.
      setFound({ question: '', clips: nothing, hasFailed: false });
      searchAgain();
    },
  };
}
