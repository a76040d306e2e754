export { EditControlPassword as default } from '@/page/sites/controlPassword/EditControlPassword';
