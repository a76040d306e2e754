export { UserProtocolPage as default } from '@/page/user/privacy/UserProtocolPage';
