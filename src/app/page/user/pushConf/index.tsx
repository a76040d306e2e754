export { PushConfPage as default } from '@/page/user/pushConf/PushConfPage';
