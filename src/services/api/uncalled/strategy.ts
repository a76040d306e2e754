/*
 * Hands the body to post for one strategy path.
 */
import { post, quon } from '../calls';

export const editStrategyParamV2 = (body: object) => post(quon('/v2/strategy/editStrategyParam'), body);
