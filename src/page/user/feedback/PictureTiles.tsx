import { useTranslation } from 'react-i18next';
import { Image, View } from 'react-native';
import { DEVICE_V2_INNER_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon } from '@/components/ui/Icon';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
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
          <Touchable
            label={`${t('common.delete')}: ${fileName}`}
            size={22}
            onPress={() => onRemove(fileId)}
            style={{ position: 'absolute', top: -8, right: -8, borderRadius: 12, backgroundColor: colors.page }}
          >
            <Icon name="close-circle" size={22} color={colors.remove} />
          </Touchable>
        </View>
      ))}
      {files.length < MAX_PICTURES && (
        <Touchable
          label={t('feedback.uploadImages')}
          busy={isUploading}
          onPress={onAdd}
          style={[tile, { alignItems: 'center', backgroundColor: DEVICE_V2_INNER_SURFACE_BG }]}
        >
          {isUploading ? <CupertinoActivityIndicator color={colors.text} /> : <Icon name="plus" size={28} />}
        </Touchable>
      )}
    </View>
  );
}
