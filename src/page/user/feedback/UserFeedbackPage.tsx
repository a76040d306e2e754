import { useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { TextInput, View } from 'react-native';
import { DEVICE_V2_INNER_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Chip } from '@/components/ui/Chip';
import { fontFamily } from '@/components/ui/fontFamily';
import { MAX_LETTER_SCALE } from '@/components/ui/letterScale';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { useAction } from '@/hooks/useAction';
import { useLeavePage } from '@/hooks/useLeavePage';
import { colors } from '@/lib/colors';
import { toggled } from '@/lib/toggled';
import { sendFeedback } from '@/queries/feedback';
import { showToast } from '@/stores/toast';
import { useUser } from '@/stores/useUser';
import { buildFeedbackRequest, FEEDBACK_CATEGORY_TYPES, getFeedbackErrors, MAX_DESCRIPTION, type FeedbackCategory } from './feedbackForm';
import { PictureTiles } from './PictureTiles';
import { useFeedbackPictures } from './useFeedbackPictures';

function Label({ children, required = false, right }: { children: string; required?: boolean; right?: ReactNode }) {
  return (
    <View style={{ flexDirection: 'row', gap: 4 }}>
      {required && <Text color="$systemRed">*</Text>}
      <Text flex={1}>{children}</Text>
      {right}
    </View>
  );
}

const Problem = ({ text }: { text: string | null }) =>
  text ? (
    <Text role="alert" kind="caption" tone="danger">
      {text}
    </Text>
  ) : null;

export function UserFeedbackPage() {
  const { t } = useTranslation();
  const leavePage = useLeavePage();
  const { user } = useUser();
  const pictures = useFeedbackPictures();
  const [categories, setCategories] = useState<FeedbackCategory[]>([]);
  const [description, setDescription] = useState('');
  const [touched, setTouched] = useState({ category: false, description: false });

  const errors = getFeedbackErrors({ categories, description });
  const problem = (field: keyof typeof errors) => (touched[field] && errors[field] ? t(errors[field]) : null);

  function toggle(code: FeedbackCategory) {
    setCategories((current) => toggled(current, code));
    setTouched((current) => ({ ...current, category: true }));
  }

  const { run: send, isBusy: isSubmitting } = useAction(
    () => sendFeedback(buildFeedbackRequest({ categories, description, files: pictures.files }, user.userId)),
    {
      failureText: 'feedback.failure',
      onDone() {
        showToast(t('feedback.success'), { type: 'success', duration: 2000 });
        leavePage();
      },
    },
  );

  function submit() {
    setTouched({ category: true, description: true });
    const invalid = errors.category ?? errors.description;
    if (invalid) showToast(t(invalid), { type: 'warning', duration: 2000 });
    else void send();
  }

  return (
    <Screen
      title={t('feedback.title')}
      isSaving={isSubmitting}
      footer={
        <Button label={t(isSubmitting ? 'feedback.submitting' : 'feedback.submit')} busy={isSubmitting} disabled={pictures.isUploading} onPress={submit} />
      }
    >
      <Card style={{ gap: 12 }}>
        <Label required>{t('feedback.selectCategoryLabel')}</Label>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
          {FEEDBACK_CATEGORY_TYPES.map(({ label, code }) => (
            <Chip key={code} label={t(label)} selected={categories.includes(code)} onPress={() => toggle(code)} />
          ))}
        </View>
        <Problem text={problem('category')} />
      </Card>
      <Card style={{ gap: 12 }}>
        <Label
          required
          right={
            <Text kind="label" tone="secondary" figures>
              {`(${description.length}/${MAX_DESCRIPTION})`}
            </Text>
          }
        >
          {t('feedback.descriptionLabel')}
        </Label>
        <TextInput
          multiline
          maxFontSizeMultiplier={MAX_LETTER_SCALE}
          aria-label={t('feedback.descriptionLabel')}
          value={description}
          onChangeText={(text) => {
            setDescription(text);
            setTouched((current) => ({ ...current, description: true }));
          }}
          placeholder={t('feedback.descriptionPlaceholder')}
          placeholderTextColor="rgba(235,235,245,0.4)"
          textAlignVertical="top"
          style={{
            height: 140,
            padding: 12,
            borderRadius: 12,
            color: colors.text,
            fontFamily: fontFamily.regular,
            fontSize: 16,
            lineHeight: 22,
            backgroundColor: DEVICE_V2_INNER_SURFACE_BG,
            outlineWidth: 0,
          }}
        />
        <Problem text={problem('description')} />
      </Card>
      <Card style={{ gap: 12 }}>
        <Label>{t('feedback.uploadImages')}</Label>
        <PictureTiles files={pictures.files} isUploading={pictures.isUploading} onAdd={() => void pictures.add()} onRemove={pictures.remove} />
        <Text kind="caption" tone="secondary">
          {t('feedback.uploadHint')}
        </Text>
      </Card>
    </Screen>
  );
}
