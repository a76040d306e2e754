type Parameter = string | string[] | undefined;

type ServiceTermsViewState = { activeTab: 'privacy' | 'protocol'; showActions: boolean };

const first = (value: Parameter) => (Array.isArray(value) ? value[0] : value);

/** What the page shows: sign-in asks for a decision, the privacy menu only for the texts. */
export function getServiceTermsViewState({ from, tab }: { from?: Parameter; tab?: Parameter }): ServiceTermsViewState {
  return { activeTab: first(tab) === 'protocol' ? 'protocol' : 'privacy', showActions: first(from) === 'login' };
}
