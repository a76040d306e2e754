import { findBrowser } from './browser';

/** The journeys start side by side: what they share is made ready before. */
export default async function prepare() {
  await findBrowser();
}
