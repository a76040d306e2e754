/**
 * A failure that the user reads. `text` is the key of a smart-home text, in which {{reason}} stands for what the device or
 * the phone gave as its reason: show it with `t(failure.text, { reason: failure.reason })`. The message holds both.
 */
export class SetupFailure extends Error {
  override name = 'SetupFailure';

  constructor(
    readonly text: string,
    readonly reason = '',
  ) {
    super(text.replaceAll('{{reason}}', () => reason));
  }
}
