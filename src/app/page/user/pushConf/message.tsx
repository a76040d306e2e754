export { MessagePushPage as default } from '@/page/user/pushConf/MessagePushPage';
