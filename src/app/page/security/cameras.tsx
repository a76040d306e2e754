export { SecurityCamerasPage as default } from '@/page/security/SecurityCamerasPage';
