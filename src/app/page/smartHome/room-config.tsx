export { RoomConfigPage as default } from '@/page/smartHome/rooms/RoomConfigPage';
