export type WebPageProps = {
  address: string;
  title: string;
  onLoadStart?: () => void;
  onLoad?: () => void;
  onError?: () => void;
};
