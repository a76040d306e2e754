export { UserManualPage as default } from '@/page/user/service/UserManualPage';
