export { GinlongChargeDischargePage as default } from '@/page/strategies/schedule/GinlongChargeDischargePage';
