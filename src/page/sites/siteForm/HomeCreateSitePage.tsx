import { HomeSiteForm } from './HomeSiteForm';

export const HomeCreateSitePage = () => <HomeSiteForm mode="create" />;
