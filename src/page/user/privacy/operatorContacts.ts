import { getSetting } from '@/lib/settings';

/** Where the operator can be reached, for the contact sections of the legal texts. */
export function operatorContacts() {
  return { email: getSetting('EXPO_PUBLIC_CONTACT_EMAIL'), website: getSetting('EXPO_PUBLIC_WEBSITE') };
}
