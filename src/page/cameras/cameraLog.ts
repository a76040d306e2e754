/** The page's life in the console, for whoever looks for a lost picture. Nothing that opens a camera goes into it. */
export function createCameraLog() {
  const begin = Date.now();
  let last = begin;
  return (event: string, fields: Record<string, string | number | boolean> = {}) => {
    const now = Date.now();
    console.log(`[CameraScreen][${new Date(now).toISOString()}] ${event}`, { deltaMs: now - last, aliveMs: now - begin, ...fields });
    last = now;
  };
}
