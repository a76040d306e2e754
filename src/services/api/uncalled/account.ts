/*
 * Posts login, phone code and control password requests to the admin service, passing the callers'
 * bodies on unchanged.
 */
import { admin } from '../account';
import { inPath, post, type Id } from '../calls';

export const validateLogin = (body: object) => post(admin('/v1/admin/validateLogin'), body);

export const getCountryPhone = () => post(admin('/v1/user/getCountryPhone'));

export const sendPhoneCode = (body: object) => post(admin('/v1/admin/phoneCaptcha'), body);

export const checkControlPassword = (body: object) => post(admin('/v1/user/checkControlPassword'), body);

/**
 * Sends no body; the id sits in the address, hence `inPath`.
 */
export const isSetControlPassword = (userId: Id) => post(admin(`/v1/user/isSetControlPassword?userId=${inPath(userId)}`));
