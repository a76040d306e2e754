/*
 * Posts the caller's push message settings unchanged to one endpoint.
 */
import { post, quon } from '../calls';

export const managerPushMsgConfig = (body: object) => post(quon('/v1/pushMsgConfig/managerPushMsgConfig'), body);
