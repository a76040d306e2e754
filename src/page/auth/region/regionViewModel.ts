import { languageCodes } from '@/i18n/languages';
import type { ServerArea } from '@/services/serverArea';

type Label = (code: string) => string;

export function getRegionOptions(areas: readonly ServerArea[], chosenDomain: string, label: Label) {
  return areas.map(({ domain, domainArea }) => ({ label: label(domainArea), domain, selected: domain === chosenDomain }));
}

export function getLanguageOptions(chosenCode: string, label: Label) {
  return languageCodes.map((code) => ({ code, label: label(code), selected: code === chosenCode }));
}

export function getRegionLabel(areas: readonly ServerArea[], baseUrl: string, label: Label) {
  const area = areas.find(({ domain }) => domain === baseUrl);
  return area ? label(area.domainArea) : '';
}
