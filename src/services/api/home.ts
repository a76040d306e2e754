import { get, inPath, post, quon, type Id } from './calls';

/** A figure as the service sends it: a number, a text of one, or nothing. */
export type Figure = Id | null;

/** What a site's optional device shows at a glance; null when the site has none. */
type DeviceOverview = { containerId?: Id; deviceId?: Id; [field: string]: unknown } | null;

export type ChargerOverview =
  | ({ containerId?: Id; deviceId?: Id; power?: Figure; powerUnit?: string; duration?: Figure; durationUnit?: string; status?: Figure } & Record<
      string,
      unknown
    >)
  | null;

/** The live record of a site. Grid power below 0 is purchase, storage power below 0 is charging. */
export type HomeRunStatus = {
  status?: Figure;
  gridTied?: Figure;
  workModeId?: Figure;
  workModeName?: string | null;
  gridPower?: Figure;
  gridPowerUnit?: string | null;
  esPower?: Figure;
  esPowerUnit?: string | null;
  loadPower?: Figure;
  loadPowerUnit?: string | null;
  pvPower?: Figure;
  pvPowerUnit?: string | null;
  otherSupplyPower?: Figure;
  otherSupplyPowerUnit?: string | null;
  esSoc?: Figure;
  esSocUnit?: string | null;
  esSelfSupplyHour?: Figure;
  energySupplySystemStatusDesc?: string | null;
  latestUpdateTimeStr?: string | null;
  pcsOverviewDTO?: DeviceOverview;
  batteryOverviewDTO?: DeviceOverview;
  cameraOverviewDTO?: DeviceOverview;
  distributionBoxOverviewDTO?: DeviceOverview;
  heatPumpOverviewDTO?: DeviceOverview;
  dieselGeneratorOverviewDTO?: DeviceOverview;
  chargePileOverviewDTO?: ChargerOverview;
  [field: string]: unknown;
};

/** The site's protection systems. A status is "normal", "alarm", "nodevice" or "offline", in any letter case. */
export type HomeSecurityStatus = {
  systemCount?: Figure;
  systemNormalCount?: Figure;
  alarmCount?: Figure;
  videoStatus?: string | null;
  videoAlarmCount?: Figure;
  entranceStatus?: string | null;
  entranceAlarmCount?: Figure;
  fireStatus?: string | null;
  fireAlarmCount?: Figure;
  electricalStatus?: string | null;
  electricalAlarmCount?: Figure;
};

export type HomeStatistics = {
  selfSufficientRate?: Figure;
  selfSufficientRateUnit?: string | null;
  todayGeneratedEle?: Figure;
  todayGeneratedEleUnit?: string | null;
  totalGeneratedEle?: Figure;
  totalGeneratedEleUnit?: string | null;
  todayRevenue?: Figure;
  todayRevenueUnit?: string | null;
  totalRevenue?: Figure;
};

export type HomeFixElePrice = {
  buyPrice?: Figure;
  purchasePrice?: Figure;
  buyElePrice?: Figure;
  sellPrice?: Figure;
  salePrice?: Figure;
  sellElePrice?: Figure;
  unit?: string | null;
  currencyCode?: string | null;
  currency?: string | null;
};

export type SocRow = { timestamp?: Figure; timeStamp?: Figure; timeStampStr?: string; value?: Figure; status?: Figure };

export type ElectricityOverview = {
  pvGeneration?: Figure;
  pvGenerationUnit?: string | null;
  batteryRemaining?: Figure;
  batteryRemainingUnit?: string | null;
  gridPurchase?: Figure;
  gridPurchaseUnit?: string | null;
  gridSold?: Figure;
  gridSoldUnit?: string | null;
};

const ofSite =
  <T>(action: string) =>
  (homeId: Id, signal?: AbortSignal) =>
    get<T>(quon(`/v1/${action}?homeId=${inPath(homeId)}`), { signal });

export const getHomeRunStatus = ofSite<HomeRunStatus>('overview/getHomeRunStatus');

export const getHomeSecurityStatus = ofSite<HomeSecurityStatus>('overview/getHomeSecurityStatus');

export const getHomeStatistics = ofSite<HomeStatistics>('overview/getHomeStatistics');

export const getHomeElePrice = ofSite<HomeFixElePrice>('overview/getHomeFixElePrice');

export const listHomeSoc = ofSite<SocRow[]>('overview/listHomeSoc');

export const getHomeElectricityOverview = ofSite<ElectricityOverview>('statistics/getHomeElectricityOverview');

export const setHomeElePrice = (body: { homeId: Id; buyPrice: number; sellPrice: number; currencyCode: string }) =>
  post(quon('/v1/overview/setHomeFixElePrice'), body);
