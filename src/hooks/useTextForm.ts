import { useState } from 'react';
import { useTranslation } from 'react-i18next';

/** A form of text fields with the text key of each field's error; an error shows once its field holds something. */
export function useTextForm<Form extends Record<string, string>>(initial: Form | (() => Form), getErrors: (form: Form) => Record<keyof Form, string | null>) {
  const { t } = useTranslation();
  const [form, setForm] = useState(initial);
  const errors = getErrors(form);
  const field = (name: keyof Form) => ({
    value: form[name],
    onChangeText: (text: string) => setForm((current) => ({ ...current, [name]: text })),
    error: form[name] && errors[name] ? t(errors[name] as string) : null,
    autoCapitalize: 'none' as const,
    autoCorrect: false,
  });
  return { form, errors, isValid: Object.values(errors).every((error) => error === null), field };
}
