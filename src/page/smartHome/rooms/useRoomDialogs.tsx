/*
 * Holds which room dialog is open and returns the openers together with the dialogs, which the
 * caller has to render. Both modals stay in the tree and read the same state, so no more than one
 * is open at a time.
 */
import { useState } from 'react';
import type { Room } from '@/queries/rooms';
import { RoomDeleteModal } from './RoomDeleteModal';
import { RoomEditModal } from './RoomEditModal';

/**
 * An edit without a room is the dialog for adding one.
 */
type Target = { kind: 'edit' | 'delete'; room: Room | null };

/** The dialogs that add, rename and delete the rooms of a site. */
export function useRoomDialogs(siteId: string, onChanged?: (savedId?: string) => void) {
  const [target, setTarget] = useState<Target | null>(null);
  /** A dialog keeps its room while it fades away. */
  const [last, setLast] = useState<Target | null>(null);
  const open = (next: Target) => {
    setTarget(next);
    setLast(next);
  };
  // The room comes from last, since closing sets target to null at once.
  const shared = { siteId, room: last?.room ?? null, onRequestClose: () => setTarget(null) };
  return {
    openAddRoomDialog: () => open({ kind: 'edit', room: null }),
    openEditRoomDialog: (room: Room) => open({ kind: 'edit', room }),
    openDeleteRoomDialog: (room: Room) => open({ kind: 'delete', room }),
    dialogs: (
      <>
        <RoomEditModal {...shared} open={target?.kind === 'edit'} onRefresh={onChanged} />
        <RoomDeleteModal {...shared} open={target?.kind === 'delete'} onRefresh={onChanged} />
      </>
    ),
  };
}
