/*
 * Bundles the Chinese interface texts, with the same two properties as the English ones, as the
 * i18n setup reads both languages alike.
 */
import common from '../locales/zh/common.json';
import smartHome from '../locales/zh/smartHome.json';

export const zh = { common, smartHome };
