/*
 * Posts family changes, one endpoint for each action, with the caller's body passed on as it is.
 */
import { post, quon } from '../calls';

export const createFamily = (body: object) => post(quon('/v1/family/createFamily'), body);

export const editFamily = (body: object) => post(quon('/v1/family/editFamily'), body);

export const removeFamily = (body: object) => post(quon('/v1/family/removeFamily'), body);

export const exitFamily = (body: object) => post(quon('/v1/family/exitFamily'), body);
