export { AccountPage as default } from '@/page/user/account/AccountPage';
