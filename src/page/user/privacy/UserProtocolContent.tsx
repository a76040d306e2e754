import { LegalText } from './LegalText';
import { operatorContacts } from './operatorContacts';

const section = (name: string, ...keys: string[]) => ({ prefix: `sections.${name}.`, keys });

const groups = [
  section('notice', 'title', 'p1'),
  section('account', 'title', 'p1', 'p2'),
  section('license', 'title', 'p1'),
  section('rules', 'title', 'intro', 'l1', 'l2', 'l3', 'l4', 'l5'),
  section('data', 'title', 'p1'),
  section('privacy', 'title', 'p1', 'p2', 'accountClosure', 'optionalPermissions', 'permissionConsequences'),
  section('content', 'title', 'p1'),
  section('termination', 'title', 'p1', 'p2'),
  section('disclaimer', 'title', 'p1'),
  section('liability', 'title', 'intro', 'l1', 'l2'),
  section('indemnification', 'title', 'intro', 'l1', 'l2', 'l3'),
  section('law', 'title', 'p1'),
  section('others', 'title', 'p1'),
  section('contact', 'title', 'company', 'email', 'website'),
];

export function UserProtocolContent() {
  return <LegalText namespace="user-protocol" groups={groups} values={operatorContacts()} />;
}
