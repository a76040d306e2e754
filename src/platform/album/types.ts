export class AlbumAccessDenied extends Error {
  constructor() {
    super('The app may not save to the album');
    this.name = 'AlbumAccessDenied';
  }
}
