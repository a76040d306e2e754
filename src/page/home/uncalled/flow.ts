import { toNumber } from '@/lib/text';

export const parseSignedFlowNumber = toNumber;

/** Which of the two drawings of a site's flows moves. */
export const getEnergyFlowAnimationActivity = (flow2D: boolean, isPaused: boolean) => ({ flow1D: !isPaused && !flow2D, flow2D: !isPaused && flow2D });

export const ENERGY_FLOW_RESUME_DELAY_MS = 350;
