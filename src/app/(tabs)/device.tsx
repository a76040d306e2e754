export { DevicesEntry as default } from '@/page/energy/tab/DevicesEntry';
