export { SecurityVideoPage as default } from '@/page/security/SecurityAccessPage';
