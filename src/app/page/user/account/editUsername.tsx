export { EditUsernamePage as default } from '@/page/user/account/EditUsernamePage';
