export { SecurityAccessPage as default } from '@/page/security/SecurityAccessPage';
