export const isCanvasAvailable = () => true;
