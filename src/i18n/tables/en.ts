/*
 * Bundles the English interface texts; the property names are those that the i18n setup reads for
 * its namespaces "common" and "smartHome".
 */
import common from '../locales/en/common.json';
import smartHome from '../locales/en/smartHome.json';

export const en = { common, smartHome };
