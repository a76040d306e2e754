import { formHeaders, post, quon } from '../calls';

/** How many kinds of device the ecology page offers; the one call here that judges its answer. */
export async function getEcologyDeviceCount(): Promise<number> {
  const answer = await post<{ deviceTotal?: unknown }>(quon('/v1/ecology/count'), undefined, { headers: formHeaders });
  if (answer?.success === false) throw new Error(answer.msg || 'Request failed');
  const total = answer?.data?.deviceTotal;
  return typeof total === 'number' ? total : 0;
}
