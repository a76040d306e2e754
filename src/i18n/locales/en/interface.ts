/*
 * Joins the general and the smart-home texts in English into one object, each table under its own
 * name.
 */
import common from './common.json';
import smartHome from './smartHome.json';

export const en = { common, smartHome };
