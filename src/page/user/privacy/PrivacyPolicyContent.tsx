import { LegalText } from './LegalText';
import { operatorContacts } from './operatorContacts';

const permissions = ['camera', 'photos', 'location', 'systemLanguage', 'notification', 'bluetooth', 'microphone'];
const otherInformation = ['title', 'intro', 'account', 'device', 'energy', 'logs', 'location', 'permissions'];

const section = (name: string, ...keys: string[]) => ({ prefix: `sections.${name}.`, keys });

const groups = [
  { prefix: '', keys: ['updatedDate', 'effectiveDate', 'welcome'] },
  {
    ...section(
      'collection',
      'title',
      'intro',
      ...permissions.flatMap((name) => [`${name}.title`, `${name}.usage`, `${name}.note`]),
      ...otherInformation.map((key) => `other.${key}`),
    ),
    optional: ['location.note'],
  },
  section('usage', 'title', 'intro', 'improve', 'experience', 'content', 'fix', 'legalTitle', 'consent', 'contract', 'legal', 'interests', 'note'),
  section('thirdParty', 'title', 'intro', 'ezviz', 'push', 'updates', 'cloud', 'analytics', 'crash', 'note'),
  section('dataTransfer', 'title', 'storage', 'security'),
  section(
    'retention',
    'title',
    'period',
    'delete',
    'accountClosureTitle',
    'accountClosurePath',
    'accountClosureContact',
    'accountClosureEffect',
    'accountClosureWarning',
  ),
  { ...section('rights', 'title', 'intro', 'access', 'correct', 'delete', 'optOut', 'contact', 'accountDeletion'), optional: ['contact'] },
  section('security', 'title', 'measures', 'limits'),
  section('children', 'title', 'note', 'action'),
  section('updates', 'title', 'periodic', 'material', 'effective'),
  section('disclaimer', 'title', 'note'),
  { ...section('contact', 'title', 'intro', 'company', 'email', 'website'), optional: ['intro'] },
];

export function PrivacyPolicyContent() {
  return <LegalText namespace="privacy-policy" groups={groups} values={operatorContacts()} />;
}
