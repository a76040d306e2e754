import { useCallback, useRef, useState } from 'react';
import { createFormModel, type FormModel, type SetFormModel } from '@/models/addDevice/formModel';

/** The wizard's record. `latest` has each change at once, for work that outlives a drawing of the screen. */
export function useFormModel(roomId: string) {
  const [formModel, setShown] = useState<FormModel>(() => createFormModel(roomId));
  const latest = useRef(formModel);
  const setFormModel: SetFormModel = useCallback((change) => {
    latest.current = change(latest.current);
    setShown(latest.current);
  }, []);
  return { formModel, setFormModel, latest };
}

export type LatestForm = { readonly current: FormModel };
