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

export type PickOptions = { source?: 'album' | 'camera'; limit?: number; /** Crops to a square, for avatars. */ square?: boolean };

export class PictureAccessDenied extends Error {
  constructor() {
    super('The app may not use the pictures');
    this.name = 'PictureAccessDenied';
  }
}
