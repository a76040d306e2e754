import type { ServerArea } from '@/services/serverArea';

type Label = (code: string) => string;

export function getRegionOptions(areas: readonly ServerArea[], chosenDomain: string, label: Label) {
  return areas.map(({ domain, domainArea }) => ({ label: label(domainArea), domain, selected: domain === chosenDomain }));
}

export function getLanguageOptions(chosenCode: string, label: Label) {
  return (['zh', 'en'] as const).map((code) => ({ code, label: label(code), selected: code === chosenCode }));
}

export function getRegionLabel(areas: readonly ServerArea[], baseUrl: string, label: Label) {
  const area = areas.find(({ domain }) => domain === baseUrl);
  return area ? label(area.domainArea) : '';
}

export const toLanguageCode = (language: string) => (language.startsWith('zh') ? 'zh' : 'en');
