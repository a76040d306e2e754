import { PixelRatio } from 'react-native';
import { recordPicture } from '@/platform/canvas';
import { renderTo } from './design/render';

const dpr = Math.min(PixelRatio.get(), 3);

/** The design at a time, as a picture for the canvas. */
export const recordFrame = (width: number, height: number, time: number) =>
  recordPicture(width, height, (context) => renderTo(context, time, width, height, { fit: 'parity', background: '#000000', dpr }));
