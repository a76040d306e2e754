import { Fragment } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Text } from '@/components/ui/Text';

/** Sections are named "title"; what divides one has a name that ends so, as has one point of a list. */
const getHeading = (key: string, text: string) =>
  /title$/i.test(key) && !text.startsWith('•') ? { role: 'heading' as const, 'aria-level': key === 'title' ? 2 : 3, strong: true } : {};

type Group = { prefix: string; keys: string[]; optional?: string[] };

/** Lays out the paragraphs of a legal text: groups under a thin line, one paragraph for each key. */
export function LegalText({ namespace, groups, values }: { namespace: string; groups: Group[]; values: Record<string, string> }) {
  const { t } = useTranslation(namespace);
  return (
    <View style={{ gap: 18 }}>
      {groups.map(({ prefix, keys, optional = [] }, index) => (
        <Fragment key={prefix}>
          {index > 0 && <View style={{ height: 1, backgroundColor: 'rgba(84,84,88,0.6)' }} />}
          <View style={{ gap: 7 }}>
            {keys.map((key) => {
              const text = t(prefix + key, values);
              return text || !optional.includes(key) ? (
                <Text key={key} kind={key === 'title' ? 'body' : 'label'} {...getHeading(key, text)}>
                  {text}
                </Text>
              ) : null;
            })}
          </View>
        </Fragment>
      ))}
    </View>
  );
}
