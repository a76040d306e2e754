export { NotAvailableScreen as default } from '@/page/notAvailable/NotAvailableScreen';
