/*
 * Leads from the slide to the open door: the slide opens the code dialog, a right code starts
 * `unlock`, and the outcome becomes a toast. The knob is held by a promise that waits until
 * `release` is called. Cancelling, leaving the page and the end of an attempt each call it, so a
 * new way out of this flow has to do so too.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { SecurityArmControl } from '@/components/security/SecurityArmControl';
import { CodeDialog } from '@/components/ui/CodeDialog';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import type { DoorLockStatus } from '@/models/lock/lockEvents';
import { useUnlock, type LockId, type UnlockOutcome } from '@/queries/lock';
import { getFailureText } from '@/services/answers';
import { showToast } from '@/stores/toast';
import { checkLockCode } from './lockCode';

type Props = {
  lock: LockId;
  status: DoorLockStatus | undefined;
  isOnline: boolean;
  /** The page is in view. Leaving it ends the wait for the lock. */
  isActive: boolean;
};

/**
 * One entry for each outcome, which the record type enforces. 'sent' is a warning and not a
 * success, because the lock hasn't answered yet.
 */
const news: Record<UnlockOutcome, [text: string, type: string, duration: number]> = {
  open: ['smartLock.unlockSuccess', 'success', 1800],
  sent: ['smartLock.awaitingResponse', 'warning', 2500],
  failed: ['指令下发失败', 'alarm', 2200],
  unknown: ['smartLock.stateUnavailable', 'warning', 2500],
};

/** Slide, give the code, and the door opens; the knob always comes back. */
export function UnlockControl({ lock, status, isOnline, isActive }: Props) {
  const { t } = useTranslation('smartHome');
  const { unlock, isBusy } = useUnlock(lock, status, isActive);
  const [isAsking, setAsking] = useState(false);
  const [code, setCode] = useState('');
  const [error, setError] = useState<string | null>(null);
  /** Lets the knob go back. */
  const release = useRef<() => void>(undefined);
  /** The question takes one answer: a closing dialog still hears the keyboard. */
  const isOpenQuestion = useRef(false);
  // A mirror of the prop for `open`, which goes on after an await and would otherwise see the
  // value from the render it began in.
  const active = useRef(isActive);
  useEffect(() => {
    active.current = isActive;
    // Whoever comes back finds the knob where it starts.
    if (!isActive) {
      isOpenQuestion.current = false;
      release.current?.();
    }
    // Runs on unmounting as well, so an answer that comes after the page is gone raises no toast.
    return () => {
      active.current = false;
    };
  }, [isActive]);

  function close() {
    setAsking(false);
    setCode('');
    setError(null);
  }
  function cancel() {
    isOpenQuestion.current = false;
    close();
    release.current?.();
  }
  // Whoever leaves during the question finds it closed.
  if (!isActive && isAsking) close();

  // Releases the knob in `finally`, so the early return, a good answer and a thrown failure all
  // let it go.
  async function open() {
    try {
      // The state may have got lost while the code was typed.
      if (status === undefined) {
        showToast(t('smartLock.stateUnavailable'), { type: 'warning', duration: 2500 });
        return;
      }
      const [text, type, duration] = news[await unlock()];
      if (active.current) showToast(t(text), { type, duration });
    } catch (failure) {
      // Null keeps the failure quiet. An empty reason is filtered out, which leaves the general
      // words without a trailing colon.
      const reason = getFailureText(failure, '');
      if (active.current && reason !== null) showToast([t('指令下发失败'), reason].filter(Boolean).join('：'), { type: 'alarm', duration: 2200 });
    } finally {
      release.current?.();
    }
  }

  // Runs for each confirmation, also for one from a dialog that is already closing. A wrong code
  // or too many tries leave the question open.
  function submit() {
    if (!isOpenQuestion.current) return;
    if (!code) {
      // The second tap on a wrong code finds the field empty.
      setError((said) => said ?? t('smartLock.passwordPlaceholder'));
      return;
    }
    const result = checkLockCode(code);
    // Emptied whatever the result, so each try starts from an empty field.
    setCode('');
    if (result === 'right') {
      // A ref changes at once, while the closing state waits for the next render. A second
      // confirmation in between therefore stops at the top and can't unlock twice.
      isOpenQuestion.current = false;
      close();
      void open();
      return;
    }
    const words = t(result === 'wrong' ? 'smartLock.passwordError' : 'smartLock.tooManyTries');
    setError(words);
    showToast(words, { type: 'alarm', duration: 2000 });
  }

  const label = t('smartLock.slideUnlock');
  // `armed` stays false and the promise resolves to false even after a success, so the control
  // never settles in an armed state. While the question is open it counts as busy.
  return (
    <View style={{ width: '90%', maxWidth: 350 }}>
      <SecurityArmControl
        armed={false}
        armTitle=""
        armedTitle=""
        armHint={label}
        armedHint={label}
        busy={isBusy || isAsking}
        disabled={!isOnline || status === undefined}
        onArm={() =>
          new Promise<boolean>((resolve) => {
            release.current = () => resolve(false);
            isOpenQuestion.current = true;
            setAsking(true);
          })
        }
        onDisarm={() => Promise.resolve(false)}
        knobIcon={<Icon name="lock-open-outline" size={28} color="#0B9F79" />}
        content={
          <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
            <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.8}>
              {label}
            </Text>
            <Icon name="chevron-double-right" size={22} />
          </View>
        }
      />
      <CodeDialog
        open={isAsking}
        isNumeric
        title={t('smartLock.passwordTitle')}
        hint={t('smartLock.passwordHint')}
        placeholder={t('smartLock.passwordPlaceholder')}
        value={code}
        onChange={(text) => {
          // Typing clears the error, so a message about the last code doesn't stand beside a new
          // one.
          setCode(text);
          setError(null);
        }}
        error={error}
        submitLabel={t('smartLock.unlock')}
        onSubmit={submit}
        onClose={cancel}
      />
    </View>
  );
}
