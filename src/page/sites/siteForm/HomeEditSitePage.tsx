import { useLocalSearchParams } from 'expo-router';
import { useMemo } from 'react';
import { HomeSiteForm } from './HomeSiteForm';
import { readPrefill } from '@/models/sites/siteForm';

export function HomeEditSitePage() {
  const params = useLocalSearchParams();
  const key = JSON.stringify(params);
  const initialValues = useMemo(() => readPrefill(JSON.parse(key)), [key]);
  return <HomeSiteForm key={key} mode="edit" initialValues={initialValues} />;
}
