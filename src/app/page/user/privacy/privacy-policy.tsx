export { PrivacyPolicyPage as default } from '@/page/user/privacy/PrivacyPolicyPage';
