const LENGTH = 200;
/** Screens and cameras are refused once so many requests were taken. */
const REMEMBERED_REQUESTS = 256;

/** The ids of requests that a page has made: each is taken once. */
export function createRequestIds() {
  const taken = new Set<string>();
  const isNew = (id: string | undefined): id is string => id !== undefined && id.length <= LENGTH && !taken.has(id);
  return {
    take: (id: string) => void taken.add(id),
    isFull: () => taken.size >= REMEMBERED_REQUESTS,
    /** Scans take blanks for an id. */
    fitsScan: (id: string | undefined): id is string => isNew(id) && id !== '',
    fits: (id: string | undefined): id is string => isNew(id) && id.trim() !== '',
    fitsCamera: (id: string | undefined): id is string => isNew(id) && id.trim() !== '' && !/[\u0000-\u001f\u007f]/.test(id),
  };
}
