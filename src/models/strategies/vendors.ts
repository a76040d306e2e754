/** The makers of inverters whose schedules the app knows. */
export type Vendor = 'FOX' | 'HYX' | 'Ginlong';

export const HYX_SYSTEM = 'front_system_type_0007';

const vendors: Record<string, Vendor> = {
  front_system_type_0006: 'FOX',
  [HYX_SYSTEM]: 'HYX',
  front_system_type_0008: 'Ginlong',
};

/** The maker behind a site's front system; undefined when the app doesn't know it. */
export const findVendor = (frontSystemType: string): Vendor | undefined => vendors[frontSystemType];

/** The maker that a route names, in any letter case. */
export const parseVendor = (name: string): Vendor | undefined => Object.values(vendors).find((vendor) => vendor.toLowerCase() === name.trim().toLowerCase());
