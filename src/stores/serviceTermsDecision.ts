type ServiceTermsDecision = 'agreed' | 'declined';

let decision: ServiceTermsDecision | null = null;

/** The service-terms page records the choice just before it goes back to sign-in. */
export function confirmServiceTermsAgreement() {
  decision = 'agreed';
}

export function rejectServiceTermsAgreement() {
  decision = 'declined';
}

/** The choice made since the last call, if any; only sign-in asks. */
export function consumeServiceTermsAgreement(): ServiceTermsDecision | null {
  const made = decision;
  decision = null;
  return made;
}
