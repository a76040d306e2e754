import { beforeAll, expect, it } from 'vitest';
import { setUserApiBaseUrl } from '@/services/serverArea';
import { parseAlarmMedia } from './alarmMedia';

const base = 'https://oc.example.com';
const file = `${base}/file-service/file/viewByfileCode?fileCode=`;

beforeAll(() => setUserApiBaseUrl(base));

it.each<[string, string | null, string, object[]]>([
  [
    'every token',
    'Motion detected, image=/a/b.jpg, filecode=XYZ, file=mp4, encrypted=1, deviceid=CAM1',
    'Motion detected',
    [
      { type: 'image', uri: `${base}/a/b.jpg`, deviceId: 'CAM1' },
      { type: 'video', uri: `${file}XYZ`, encrypted: true, deviceId: 'CAM1' },
    ],
  ],
  ['a file whose kind comes first', 'file=.MOV；encrypted: no；fileCode: a+b', '', [{ type: 'video', uri: `${file}a%2Bb`, encrypted: false }]],
  ['relative and foreign names', 'image=abc.jpg video=//host/x.mp4', 'image=abc.jpg video=//host/x.mp4', []],
  [
    'joined tokens',
    'Door image=https://h/a?x=1&y=2&video=/v.mp4',
    'Door',
    [
      { type: 'image', uri: 'https://h/a?x=1&y=2' },
      { type: 'video', uri: `${base}/v.mp4` },
    ],
  ],
  ['quotes', 'VIDEO="/a b.mp4" , opened', 'opened', [{ type: 'video', uri: `${base}/a b.mp4` }]],
  [
    'an escaped address over plain HTTP',
    'image=http%3A%2F%2Fh%2Fa image=https%3A%2F%E0%A4%A',
    'image=https%3A%2F%E0%A4%A',
    [{ type: 'image', uri: 'https://h/a' }],
  ],
  ['a picture named twice', 'image=/a, image=/a', '', [{ type: 'image', uri: `${base}/a` }]],
  ['a secret', 'Lock opened，password=1234，by Ann', 'Lock opened by Ann', []],
  ['a secret behind a full-width colon', 'Lock opened，password：1234，by Ann', 'Lock opened by Ann', []],
  ['no words that only look like names', 'Wrong password entered', 'Wrong password entered', []],
  ['nothing', null, '', []],
])('takes %s out of a description', (_name, description, text, media) => {
  expect(parseAlarmMedia(description)).toEqual({ text, media });
});
