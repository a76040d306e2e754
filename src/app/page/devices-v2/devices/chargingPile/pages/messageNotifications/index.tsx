export { MessageNotificationsPage as default } from '@/components/messages/MessageNotificationsPage';
