/** A picture that the user picked. */
export type PickedPicture = {
  uri: string;
  name: string;
  type: string;
  /** Bytes; 0 when the phone does not tell. */
  size: number;
  /** The browser's own file, which its form data takes. */
  file?: Blob;
};

export type PickOptions = {
  source?: 'album' | 'camera';
  limit?: number;
  /** Crops to a square, for avatars. */
  square?: boolean;
  /** From 0 to 1, the picture as it is. */
  quality?: number;
  /** The system's picker shows the album without a permission; some pages ask for it all the same. */
  asksAlbumAccess?: boolean;
};

export class PictureAccessDenied extends Error {
  constructor() {
    super('The app may not use the pictures');
    this.name = 'PictureAccessDenied';
  }
}
