import { SECURITY_ALARM_COLOR, SECURITY_ALARM_NODE_GRADIENT, protectionColors } from '@/models/security/alarmColors';
import type { SecuritySystemState } from '@/models/security/states';

type NodeLook = { color: string; gradient: readonly [string, string, string]; labelColor: string };

const LABEL_COLOR = '#F4F7FA';

const grey: NodeLook = {
  color: protectionColors.unknown,
  gradient: ['rgba(72,79,87,0.96)', 'rgba(49,55,63,0.94)', 'rgba(35,40,47,0.96)'],
  labelColor: protectionColors.unknown,
};

export const nodeLooks: Record<SecuritySystemState, NodeLook> = {
  normal: { color: '#11D7A0', gradient: ['rgba(15,112,89,0.96)', 'rgba(14,70,62,0.94)', 'rgba(22,47,49,0.96)'], labelColor: LABEL_COLOR },
  alarm: { color: SECURITY_ALARM_COLOR, gradient: SECURITY_ALARM_NODE_GRADIENT, labelColor: LABEL_COLOR },
  noDevice: grey,
  unknown: grey,
};

const PICTURE_RATIO = 439 / 329;

/** The measures of the shield, its ring and their box on a page of that width. */
export function getShieldLayout(pageWidth: number) {
  const width = Math.min(420, Math.max(320, pageWidth));
  const height = 1.12 * width;
  const ring = 0.88 * width;
  const picture = { width: 0.86 * width, height: 0.86 * width * PICTURE_RATIO };
  return {
    width,
    height,
    ring: { size: ring, left: (width - ring) / 2, top: (height - ring) / 2 - 6 },
    picture: { ...picture, left: (width - picture.width) / 2, top: (height - picture.height) / 2 },
  };
}
