export { PrivacyPage as default } from '@/page/user/privacy/PrivacyPage';
