import { useState } from 'react';
import { useTranslation } from 'react-i18next';

/** A text key, with the values that its text names. */
type FormError = string | { key: string; values: Record<string, string | number> };
type FormErrors<Values> = Partial<Record<keyof Values, FormError | null>>;

type Options<Values> = {
  /** What is stored, or what an empty form begins with. A late answer shows wherever nothing was typed. */
  stored: Values;
  /** What is wrong with each field; a pure function beside the form. */
  check?: (values: Values) => FormErrors<Values>;
  /** The site or device that is edited: typed text never moves on to another one. */
  of?: string | number | null;
  /** A field's error shows once it was changed, or only after `reveal`. */
  showErrors?: 'changed' | 'revealed';
};

type Edits<Values> = { of: unknown; values: Partial<Values>; isRevealed: boolean };

/** What the user types: edits over what is stored. */
export function useForm<Values extends object>({ stored, check, of = null, showErrors = 'changed' }: Options<Values>) {
  const { t } = useTranslation();
  const start: Edits<Values> = { of, values: {}, isRevealed: false };
  const [held, setHeld] = useState(start);
  const edits = held.of === of ? held : start;
  const update = (change: (current: Edits<Values>) => Partial<Edits<Values>>) =>
    setHeld((current) => {
      const own = current.of === of ? current : start;
      return { ...own, ...change(own) };
    });

  const values: Values = { ...stored, ...edits.values };
  const errors: FormErrors<Values> = check?.(values) ?? {};
  const isValid = Object.values(errors).every((error) => !error);
  const change = (fields: Partial<Values>) => update((current) => ({ values: { ...current.values, ...fields } }));

  /** The words below a field; null while there is nothing to say. */
  function errorOf(name: keyof Values): string | null {
    const error = errors[name];
    const isShown = edits.isRevealed || (showErrors === 'changed' && name in edits.values);
    if (!error || !isShown) return null;
    return typeof error === 'string' ? t(error) : t(error.key, error.values);
  }

  return {
    values,
    errors,
    isValid,
    isChanged: (Object.keys(edits.values) as (keyof Values)[]).some((name) => edits.values[name] !== stored[name]),
    change,
    errorOf,
    /** Shows every error; true when there is none. */
    reveal: () => {
      update(() => ({ isRevealed: true }));
      return isValid;
    },
    /** Back to what is stored, as after a save. */
    reset: () => setHeld(start),
    /** The properties of a `TextField` for a field that holds text. */
    field: (name: keyof Values) => ({
      value: String(values[name] ?? ''),
      onChangeText: (text: string) => change({ [name]: text } as unknown as Partial<Values>),
      error: errorOf(name),
      autoCapitalize: 'none' as const,
      autoCorrect: false,
    }),
  };
}
