import { useTranslation } from 'react-i18next';
import { Image, Pressable, View } from 'react-native';
import { DEVICE_V2_INNER_SURFACE_BG } from '@/components/devicePage/constants';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon } from '@/components/ui/Icon';
import { MAX_PICTURES, type FeedbackFile } from './feedbackForm';

const tile = { width: 86, height: 86, borderRadius: 10 };

type Props = { files: FeedbackFile[]; isUploading: boolean; onAdd: () => void; onRemove: (fileId: string) => void };

export function PictureTiles({ files, isUploading, onAdd, onRemove }: Props) {
  const { t } = useTranslation();
  return (
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 12 }}>
      {files.map(({ fileId, fileName, uri }) => (
        <View key={fileId}>
          <Image source={{ uri }} aria-label={fileName} style={tile} />
          <Pressable
            role="button"
            aria-label={`${t('common.delete')}: ${fileName}`}
            hitSlop={12}
            onPress={() => onRemove(fileId)}
            style={{ position: 'absolute', top: -8, right: -8, borderRadius: 12, backgroundColor: '#1B1E26' }}
          >
            <Icon name="close-circle" size={22} color="#FF453A" />
          </Pressable>
        </View>
      ))}
      {files.length < MAX_PICTURES && (
        <Pressable
          role="button"
          aria-label={t('feedback.uploadImages')}
          aria-busy={isUploading}
          disabled={isUploading}
          onPress={onAdd}
          style={({ pressed }) => [
            tile,
            { alignItems: 'center', justifyContent: 'center', backgroundColor: DEVICE_V2_INNER_SURFACE_BG, opacity: pressed ? 0.7 : 1 },
          ]}
        >
          {isUploading ? <CupertinoActivityIndicator color="#FFFFFF" /> : <Icon name="plus" size={28} />}
        </Pressable>
      )}
    </View>
  );
}
