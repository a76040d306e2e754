export { UserServicePage as default } from '@/page/user/service/UserServicePage';
