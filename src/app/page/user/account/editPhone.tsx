export { EditPhonePage as default } from '@/page/user/account/EditPhonePage';
