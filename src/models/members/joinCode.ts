import { firstText, isEmpty, isRecord, parseJson } from '@/lib/read';
import type { JoinCodeInfo } from '@/services/api/family';

/** What the join code of a site says; phones that scan it read exactly these members. */
export type SiteJoinQrPayload = {
  containerId: string;
  validCode: string;
  qrCodeGenerateTimeStamp?: string | number;
  familyName: string;
};

/** The text of the code; null when the service gave no valid code, for nobody could join with it. */
export function buildSiteJoinCode(info: JoinCodeInfo | undefined, siteId: string, familyName: string): string | null {
  const validCode = firstText(info?.validCode);
  if (!validCode) return null;
  const payload: SiteJoinQrPayload = {
    containerId: firstText(info?.containerId, info?.homeId, info?.siteId, info?.id, siteId),
    validCode,
    qrCodeGenerateTimeStamp: info?.qrCodeGenerateTimeStamp ?? undefined,
    familyName,
  };
  return JSON.stringify(payload);
}

/** Reads a scanned text: "unreadable" is another kind of code, "incomplete" one that nobody can join with. */
export function readSiteJoinCode(scanned: string): SiteJoinQrPayload | 'unreadable' | 'incomplete' {
  let content = parseJson(scanned);
  // Pictures that the service reads may come back as a record around the text.
  if (isRecord(content) && !isEmpty(content.text)) content = isRecord(content.text) ? content.text : parseJson(content.text);
  if (content === undefined) return 'unreadable';
  const { containerId, validCode, qrCodeGenerateTimeStamp, familyName } = isRecord(content) ? content : {};
  if (!containerId || !validCode) return 'incomplete';
  return {
    containerId: String(containerId),
    validCode: String(validCode),
    qrCodeGenerateTimeStamp: qrCodeGenerateTimeStamp as SiteJoinQrPayload['qrCodeGenerateTimeStamp'],
    familyName: String(familyName || ''),
  };
}
