/*
 * Forwards a charger message's two ids to `readAppPushMsg`, dropping other fields.
 */
import type { Id } from '../calls';
import { readAppPushMsg } from '../messages';

export const readChargingPileMessage = ({ memberId, msgServiceBusinessId }: { memberId?: Id; msgServiceBusinessId: Id }) =>
  readAppPushMsg({ memberId, msgServiceBusinessId });
