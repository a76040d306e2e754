export { UserTab as default } from '@/page/user/UserTab';
