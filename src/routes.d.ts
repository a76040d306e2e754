// Written by scripts/routes.mjs from the files of src/app.
import type { ExternalPathString, RelativePathString, UnknownInputParams, UnknownOutputParams } from 'expo-router';

type Pattern =
  | '/'
  | '/(tabs)/device'
  | '/(tabs)/home'
  | '/(tabs)/security'
  | '/(tabs)/smartHome'
  | '/(tabs)/user'
  | '/device'
  | '/home'
  | '/page/ai'
  | '/page/alarms'
  | '/page/alarms/[id]'
  | '/page/auth/forgot'
  | '/page/auth/login'
  | '/page/auth/register'
  | '/page/devices-v2/devices/battery'
  | '/page/devices-v2/devices/chargingPile'
  | '/page/devices-v2/devices/chargingPile/pages/chargingRecords'
  | '/page/devices-v2/devices/chargingPile/pages/currentSettings'
  | '/page/devices-v2/devices/chargingPile/pages/messageNotifications'
  | '/page/devices-v2/devices/chargingPile/pages/scheduledCharging'
  | '/page/devices-v2/devices/chargingPile/pages/scheduledCharging/add'
  | '/page/devices-v2/devices/communicationRod'
  | '/page/devices-v2/devices/inverter'
  | '/page/devices-v2/devices/meter'
  | '/page/devices-v2/devices/pv'
  | '/page/devices-v2/devices/smartPanel'
  | '/page/devices-v2/devices/smartPanel/history'
  | '/page/devices-v2/devices/smartPanel/statisticsHistory'
  | '/page/devices-v2/devices/smartPanel/strategy'
  | '/page/devices-v2/pages/settings'
  | '/page/devices/add'
  | '/page/fullscreen'
  | '/page/home'
  | '/page/home/collector'
  | '/page/home/components/HomeEnergyFlow2D'
  | '/page/home/create'
  | '/page/home/detail'
  | '/page/home/edit'
  | '/page/home/editControlPassword'
  | '/page/home/elePrice'
  | '/page/home/empty'
  | '/page/home/members'
  | '/page/home/share'
  | '/page/messages'
  | '/page/messages/[id]'
  | '/page/messages/family'
  | '/page/messages/service'
  | '/page/messages/system'
  | '/page/offline'
  | '/page/region'
  | '/page/scan'
  | '/page/scene/add-action'
  | '/page/scene/choose-scene'
  | '/page/scene/scene-config'
  | '/page/scene/scene-detail'
  | '/page/scene/scene-form'
  | '/page/scene/scene-log'
  | '/page/security/access'
  | '/page/security/cameras'
  | '/page/security/electrical'
  | '/page/security/fire'
  | '/page/security/video'
  | '/page/smartHome/addDevice'
  | '/page/smartHome/camera'
  | '/page/smartHome/camera/FullscreenPlayer'
  | '/page/smartHome/device'
  | '/page/smartHome/deviceList'
  | '/page/smartHome/room-config'
  | '/page/smartHome/room-management'
  | '/page/smartHome/smart-lock'
  | '/page/smartHome/smart-lock-history'
  | '/page/smartHome/smart-lock-live'
  | '/page/smartHome/zigbee'
  | '/page/user'
  | '/page/user/account'
  | '/page/user/account/editEmail'
  | '/page/user/account/editPassword'
  | '/page/user/account/editPhone'
  | '/page/user/account/editUsername'
  | '/page/user/account/engineerEditPassword'
  | '/page/user/feedback'
  | '/page/user/privacy'
  | '/page/user/privacy/permissions'
  | '/page/user/privacy/privacy-policy'
  | '/page/user/privacy/service-terms'
  | '/page/user/privacy/user-protocol'
  | '/page/user/pushConf'
  | '/page/user/pushConf/app'
  | '/page/user/pushConf/email'
  | '/page/user/pushConf/message'
  | '/page/user/service'
  | '/page/user/service/guide'
  | '/page/user/service/manual'
  | '/page/user/settings'
  | '/page/user/settings/about'
  | '/page/user/settings/units'
  | '/page/vendors'
  | '/page/vendors/FOX/schedule-config'
  | '/page/vendors/Ginlong'
  | '/page/vendors/HYX/weekly'
  | '/page/vendors/global'
  | '/page/vendors/workMode'
  | '/page/webview/demo'
  | '/page/webview/ecology'
  | '/page/welcome'
  | '/security'
  | '/smartHome'
  | '/user';

/** Addresses as they stand, and those with a part of one's own, such as "/page/alarms/[id]". */
type Fixed = Exclude<Pattern, `${string}[${string}`>;
type Open = Exclude<Pattern, Fixed>;
type Filled<P> = P extends `${infer Start}[${string}]${infer Rest}` ? `${Start}${string}${Filled<Rest>}` : P;
type PartName<P> = P extends `${string}[${infer Name}]${infer Rest}` ? Name | PartName<Rest> : never;
type Elsewhere = RelativePathString | ExternalPathString;
type Target<Part, Params> =
  | { pathname: Fixed | Elsewhere; params?: Params }
  | { [P in Open]: { pathname: P; params: Params & Record<PartName<P>, Part> } }[Open];
type Input = Target<string | number, UnknownInputParams>;

declare module 'expo-router' {
  export namespace ExpoRouter {
    export interface __routes {
      hrefInputParams: Input;
      hrefOutputParams: Target<string, UnknownOutputParams>;
      href: Fixed | `${Fixed}${'?' | '#'}${string}` | Filled<Open> | Elsewhere | Input;
    }
  }
}
