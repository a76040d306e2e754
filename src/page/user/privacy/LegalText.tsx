import { Fragment } from 'react';
import { useTranslation } from 'react-i18next';
import { Paragraph, Separator, YStack } from 'tamagui';

type Group = { prefix: string; keys: string[]; optional?: string[] };

/** Lays out the paragraphs of a legal text: groups under a thin line, one paragraph for each key. */
export function LegalText({ namespace, groups, values }: { namespace: string; groups: Group[]; values: Record<string, string> }) {
  const { t } = useTranslation(namespace);
  return (
    <YStack gap={18}>
      {groups.map(({ prefix, keys, optional = [] }, index) => (
        <Fragment key={prefix}>
          {index > 0 && <Separator borderColor="$separator" />}
          <YStack gap={7}>
            {keys.map((key) => {
              const text = t(prefix + key, values);
              return text || !optional.includes(key) ? (
                <Paragraph key={key} color="$label">
                  {text}
                </Paragraph>
              ) : null;
            })}
          </YStack>
        </Fragment>
      ))}
    </YStack>
  );
}
