export { EmailPushPage as default } from '@/page/user/pushConf/EmailPushPage';
