export { AppPushPage as default } from '@/page/user/pushConf/AppPushPage';
