export { SecurityElectricalPage as default } from '@/page/security/SecurityElectricalPage';
