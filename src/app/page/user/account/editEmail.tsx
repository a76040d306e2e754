export { EditEmailPage as default } from '@/page/user/account/EditEmailPage';
