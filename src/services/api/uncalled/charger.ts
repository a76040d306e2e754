import type { ApiEnvelope } from '../../request';
import type { Id } from '../calls';
import { readAppPushMsg } from '../messages';

/** The charger's calls count as successful with this code only. */
export const isChargingPileApiSuccess = (answer: ApiEnvelope | undefined) => answer?.code === '200';

export const readChargingPileMessage = ({ memberId, msgServiceBusinessId }: { memberId?: Id; msgServiceBusinessId: Id }) =>
  readAppPushMsg({ memberId, msgServiceBusinessId });
