export { EditPassword as default } from '@/page/user/account/EditPassword';
