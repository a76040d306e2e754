export { SmartHomeEntry as default } from '@/page/smartHome/tab/SmartHomeEntry';
