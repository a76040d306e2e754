export type DownloadedFile = {
  uri: string;
  /** Bytes. */
  size: number;
  type: string;
  remove: () => void;
};
