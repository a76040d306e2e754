/** A picture on this phone. */
export type LocalPicture = {
  uri: string;
  name: string;
  type: string;
  /** The browser's own file, where it has one. */
  file?: Blob;
};

export type PickedPicture = LocalPicture & {
  /** Bytes; 0 when the phone does not tell. */
  size: number;
};

export type PickOptions = {
  source?: 'album' | 'camera';
  limit?: number;
  /** From 0 to 1, the picture as it is. */
  quality?: number;
  /** The system's picker shows the album without a permission; some pages ask for it all the same. */
  asksAlbumAccess?: boolean;
  /** What the picture is, for the name of one that has none. */
  what?: string;
};

export class PictureAccessDenied extends Error {
  constructor() {
    super('The app may not use the pictures');
    this.name = 'PictureAccessDenied';
  }
}
