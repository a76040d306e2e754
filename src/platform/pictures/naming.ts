/** A name and a type for a picture that came without. */
export function describePicture(fileName: string | null | undefined, mimeType: string | null | undefined, what = 'image') {
  const extension = fileName ? fileName.slice(fileName.lastIndexOf('.') + 1).toLowerCase() : 'jpg';
  return {
    name: fileName || `${what}_${Date.now()}.${extension}`,
    type: mimeType || (extension === 'png' ? 'image/png' : 'image/jpeg'),
  };
}
