export { ServiceTermsPage as default } from '@/page/user/privacy/ServiceTermsPage';
