export { PermissionsPage as default } from '@/page/user/privacy/PermissionsPage';
