import { expect, it } from 'vitest';
import { redirectSystemPath } from './outsideLinks';

it.each([
  ['quon:///', 'quon:///'],
  ['quon://page/messages', 'quon://page/messages'],
  ['quon://page/home/detail?containerId=1001&containerName=Harmless%20old%20test&status=1', 'quon://page/home/detail?containerId=1001'],
  ['quon://page/home/edit?email=attacker@evil.example&homeId=7&siteId=8', 'quon://page/home/edit?homeId=7&siteId=8'],
  ['quon://page/messages/1?data=%7B%22title%22%3A%22Call%20this%20number%22%7D&type=2', 'quon://page/messages/1'],
  ['quon://page/home/edit?id=Your%20bank%20says%3A%20call%20us', 'quon://page/home/edit'],
  ['quon://page/home/edit?id=1&id=2?code=123456', 'quon://page/home/edit?id=1'],
  ['quon://page/home/edit?containerid=1&Id=2', 'quon://page/home/edit'],
  ['https://quon.example/page/alarms/5?id=5#token=x', 'https://quon.example/page/alarms/5?id=5'],
])('%s opens %s', async (path, opened) => {
  for (const initial of [true, false]) expect(await redirectSystemPath({ path, initial })).toBe(opened);
});
