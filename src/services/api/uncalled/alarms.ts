/*
 * Fetches the alarm levels to choose from; the POST carries no body.
 */
import { post, quon } from '../calls';

export const listAlarmLevelDropDown = () => post<unknown[]>(quon('/v1/msg/listAlarmLevelDropDown'));
