export { RoomManagementPage as default } from '@/page/smartHome/rooms/RoomManagementPage';
