import { post, quon, type Id } from './calls';

export type Country = { id?: Id; countryCode?: string; countryNameCn?: string; countryNameEn?: string };
export type GeoState = { id?: Id; admin1Code?: string; admin1NameCn?: string; admin1NameEn?: string };
export type GeoCity = { id?: Id; geonameId?: Id; admin1Code?: string; cityNameCn?: string; cityNameEn?: string };

/** Every country for an empty name. */
export const searchCountry = (countryName: string) => post<Country[]>(quon('/v1/geo/searchCountry'), { countryName });

export const searchGeoState = (body: { adminName: string; countryCode: string }) => post<GeoState[]>(quon('/v1/geo/searchGeoState'), body);

export const searchGeoCity = (body: { cityName: string; admin1Code: string }) => post<GeoCity[]>(quon('/v1/geo/searchGeoCity'), body);
