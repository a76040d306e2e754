const twoDigits = (value: number) => String(value).padStart(2, '0');

/** 65.4 reads 1:05; from an hour on 1:02:05. */
export function formatClipTime(seconds: number): string {
  const whole = Math.floor(seconds);
  const [hours, minutes, rest] = [Math.floor(whole / 3600), Math.floor((whole % 3600) / 60), twoDigits(whole % 60)];
  return hours > 0 ? `${hours}:${twoDigits(minutes)}:${rest}` : `${minutes}:${rest}`;
}
