export { EditPassowrd as default } from '@/page/user/account/EngineerEditPassword';
