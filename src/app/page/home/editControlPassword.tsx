export { EditControlPassword as default } from '@/page/home/controlPassword/EditControlPassword';
