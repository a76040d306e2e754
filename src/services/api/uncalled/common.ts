/*
 * Fetches the domain list with a GET that takes no parameters.
 */
import { get, quon } from '../calls';

export const listDomain = () => get(quon('/v1/common/listDomain'));
