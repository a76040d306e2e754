/** What the wizard asks of a step before it moves on; a step that isn't complete says why by itself, and rejects. */
export type StepHandle = { validate: () => Promise<unknown> };

/** The step has told the user what is missing. */
export class StepIncomplete extends Error {}
