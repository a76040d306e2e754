export { SecurityEntry as default } from '@/page/security/SecurityEntry';
