export const SMART_HOME_MOCK_DEFAULT_ENABLED = false;

let isEnabled = SMART_HOME_MOCK_DEFAULT_ENABLED;

/** Whether the smart-home calls answer from the sample home. Only a developer's build has one. */
export const shouldUseSmartHomeMock = () => isEnabled;

export function setSmartHomeMockEnabled(enabled: boolean) {
  isEnabled = enabled;
}
