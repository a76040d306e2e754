import { readRecords, toFiniteNumber } from '@/lib/read';
import { twoDigits } from '@/lib/text';
import type { RecordSource } from '@/platform/camera';
import { toSecureAddress } from '@/services/secureAddress';

export type { RecordSource };

/** One recording; times in milliseconds. */
export type RecordClip = {
  startTimeMs: number;
  endTimeMs: number;
  /** The maker's cloud, or the memory card in the camera. */
  source: RecordSource;
  coverPic?: string;
  fileId?: string;
  downloadPath?: string;
};

const PER_ROW = 3;

const optionalText = (value: unknown) => (typeof value === 'string' ? value : undefined);
const optionalAddress = (value: unknown) => (typeof value === 'string' ? toSecureAddress(value) : undefined);

/** The usable recordings of a search, latest first. */
export function readClips(answer: unknown, source: RecordSource): RecordClip[] {
  return readRecords(answer)
    .map((entry): RecordClip => ({
      startTimeMs: toFiniteNumber(entry.startTimeMs),
      endTimeMs: toFiniteNumber(entry.endTimeMs),
      source: entry.source === 'device' ? 'device' : 'cloud',
      coverPic: optionalAddress(entry.coverPic),
      fileId: optionalText(entry.fileId),
      downloadPath: optionalAddress(entry.downloadPath),
    }))
    .filter((clip) => clip.startTimeMs > 0 && clip.endTimeMs > clip.startTimeMs && clip.source === source)
    .sort((a, b) => b.startTimeMs - a.startTimeMs);
}

const toSeconds = (milliseconds: number) => Math.max(0, Math.floor(milliseconds / 1000));

/** Minutes and seconds, as 2'05". */
export function formatDuration(startMs: number, endMs: number): string {
  const seconds = toSeconds(endMs - startMs);
  return `${Math.floor(seconds / 60)}'${twoDigits(seconds % 60)}"`;
}

/** As 1:05, or 1:02:05 from an hour on. */
export function formatHms(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds));
  const minutes = Math.floor(whole / 60);
  const end = twoDigits(whole % 60);
  return whole >= 3600 ? `${Math.floor(minutes / 60)}:${twoDigits(minutes % 60)}:${end}` : `${minutes}:${end}`;
}

/** The phone's clock, as people remember the moment. */
export function formatClock(time: number): string {
  const date = new Date(time);
  return `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
}

export type ClipSection = { title: string; data: RecordClip[][] };

/** Recordings by the hour in which they began, in rows. */
export function groupClips(clips: readonly RecordClip[]): ClipSection[] {
  const hours = new Map<string, RecordClip[]>();
  for (const clip of clips) {
    const title = `${twoDigits(new Date(clip.startTimeMs).getHours())}:00`;
    hours.set(title, [...(hours.get(title) ?? []), clip]);
  }
  return [...hours].map(([title, all]) => ({
    title,
    data: Array.from({ length: Math.ceil(all.length / PER_ROW) }, (_, row) => all.slice(row * PER_ROW, (row + 1) * PER_ROW)),
  }));
}

/** Where a recording stands, in whole seconds from its start. */
export function getProgress({ startTimeMs, endTimeMs }: Pick<RecordClip, 'startTimeMs' | 'endTimeMs'>, positionMs: number) {
  const total = Math.max(1, toSeconds(endTimeMs - startTimeMs));
  const played = positionMs > 0 ? Math.min(total, toSeconds(positionMs - startTimeMs)) : 0;
  return { total, played };
}
