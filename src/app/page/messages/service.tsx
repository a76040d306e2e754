export { ServiceMessagesPage as default } from '@/page/messages/ServiceMessagesPage';
