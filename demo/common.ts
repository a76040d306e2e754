/*
 * Answers the general calls of the service: status, versions, currencies, QR codes, feedback,
 * manual links and a device count. Each handler sits under its HTTP method and path and takes what
 * it needs from the call. Input that can't be used ends in a Refusal with a code and an English
 * and a Chinese text.
 */
import jsQR from 'jsqr';
import type { VersionCheckInfo } from '../src/services/api/common';
import { Refusal, quote, type Call, type Routes } from './call';
import { getDevices } from './devices';
import { readPng } from './pngPixels';
import { getVisibleSites, type World } from './world';

/** The lowest and the newest version of the app; both older than any build that is tried here. */
const versions: VersionCheckInfo = { minVersion: '1.0.0', latestVersion: '1.0.0', forceUpdate: false, androidUrl: '' };

export function createCommon(world: World): Routes {
  // Counting goes through getDevices, so it builds and caches the list of a site that was not
  // asked for before. Sites after the first 20 don't count.
  const listDevices = ({ account }: Call) => getVisibleSites(world, account).slice(0, 20).flatMap(getDevices);
  return {
    'GET /quon/v1/common/statusCheck': () => null,
    'GET /quon/v1/common/listDomain': () => [],
    'POST /quon/v1/common/versionCheck': () => versions,
    'GET /quon/v1/common/listCurrencyCode': () => ['AUD', 'CNY', 'EUR', 'USD', 'GBP', 'NZD', 'JPY'],

    'POST /quon/v1/common/decodeQrCode': async (call) => {
      const file = call.body instanceof FormData ? call.body.get('multipartFile') : null;
      // A body that is no form, and a field that holds text instead of a file, both become null
      // and meet the refusal below.
      const picture = file instanceof File ? readPng(Buffer.from(await file.arrayBuffer())) : null;
      if (!picture) throw new Refusal('400', ['This picture can not be read. Choose a PNG picture', '无法读取图片，请选择PNG图片']);
      const code = jsQR(picture.data, picture.width, picture.height);
      if (!code) throw new Refusal('404', ['There is no QR code in this picture', '图片中未识别到二维码']);
      return code.data;
    },

    'POST /quon/v1/feebackInfo/saveFeedbackInfo': (call) => {
      if (!call.text('desc')) throw new Refusal('400', ['Describe what happened', '请填写问题描述']);
      console.log(`Feedback from ${quote(call.account.name)}: ${quote(call.text('desc'))}`);
      return true;
    },

    'POST /quon/v1/userservice/getResUrl': ({ origin }) => ({
      manuals: [{ url: `${origin}/pages/manual` }],
      manualUrl: `${origin}/pages/manual`,
      videos: [{ url: `${origin}/pages/guide` }],
      videoUrl: `${origin}/pages/guide`,
    }),

    'POST /quon/v1/ecology/count': (call) => ({ deviceTotal: listDevices(call).length }),
  };
}
