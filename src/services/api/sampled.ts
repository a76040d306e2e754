import type { ApiEnvelope } from '../request';
import { shouldUseSmartHomeMock } from './uncalled/smartHomeSampleSwitch';

type SampleModule = typeof import('./uncalled/smartHomeSample');
type SampleHandler = { [Name in keyof SampleModule]: SampleModule[Name] extends (request: never) => ApiEnvelope ? Name : never }[keyof SampleModule];

/** Answers from the sample home while its switch is on, else from the service. The samples are no part of a release. */
export function sampled<Request extends object, T>(handler: SampleHandler, call: (request: Request) => Promise<ApiEnvelope<T>>) {
  return async (request: Request): Promise<ApiEnvelope<T>> => {
    if (__DEV__ && shouldUseSmartHomeMock()) {
      const samples = await import('./uncalled/smartHomeSample');
      return (samples[handler] as (given: object) => ApiEnvelope<T>)(request);
    }
    return call(request);
  };
}
