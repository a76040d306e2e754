export { SecurityFirePage as default } from '@/page/security/SecurityFirePage';
