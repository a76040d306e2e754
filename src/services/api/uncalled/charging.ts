import type { ApiEnvelope } from '../../request';

/** The charger's calls count as successful with this code only. */
export const isChargingPileApiSuccess = (answer: ApiEnvelope | undefined) => answer?.code === '200';
