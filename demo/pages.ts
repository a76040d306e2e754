/*
 * Builds complete HTML documents from a fixed table of bilingual texts keyed by URL path.
 * renderPage looks the path up, picks one language for every text on the page and returns the
 * markup as a string, or null for a path without an entry. The texts go into the markup as they
 * are, so a literal angle bracket or ampersand in the table has to be written as an entity.
 */
import type { Text } from './call';

type Page = { title: Text; paragraphs: Text[] };

/** The pages that the app shows in its web views. */
const pages: Record<string, Page> = {
  '/pages/manual': {
    title: ['User manual', '用户手册'],
    paragraphs: [
      ['The home tab shows where power comes from and where it goes at this moment.', '首页显示当前电力的来源和去向。'],
      ['The energy tab keeps the history of your roof, battery, grid and charger.', '能源页记录光伏、电池、电网和充电桩的历史数据。'],
      ['The smart-home tab switches lights, sockets and curtains room by room.', '智能家居页可按房间控制灯光、插座和窗帘。'],
    ],
  },
  '/pages/guide': {
    title: ['Operation guide', '操作指南'],
    paragraphs: [
      ['Arm the house with the slider of the security tab before you leave.', '离家前请在安防页滑动布防。'],
      ['Plug in the car and press "Start Charging", or set a schedule for the night.', '连接充电枪后点击开始充电，或设置夜间充电计划。'],
    ],
  },
};

export function renderPage(pathname: string, isChinese: boolean): string | null {
  const page = pages[pathname];
  if (!page) return null;
  // A plain string serves both languages; a pair holds English at 0 and Chinese at 1.
  const say = (text: Text) => (typeof text === 'string' ? text : text[isChinese ? 1 : 0]);
  return `<!doctype html><html lang="${isChinese ? 'zh' : 'en'}"><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>${say(page.title)}</title><style>body{margin:0;padding:72px 24px 24px;background:#0f141c;color:#d7dee8;font:16px/1.6 system-ui,sans-serif}h1{font-size:28px;color:#fff}</style>
<h1>${say(page.title)}</h1>${page.paragraphs.map((paragraph) => `<p>${say(paragraph)}</p>`).join('')}</html>`;
}
