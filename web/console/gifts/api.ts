/*
 * Reads the gift list directly, but sends every change through the step-up proof. A change
 * therefore resolves to undefined when it was refused or waits for the dialog, and callers must
 * check that before they touch the list.
 */
import type { AdminGiftItem, AdminGiftItemWrite } from '#core/records/gifts.ts'
import { type Sensitive, sendSensitive } from '../frame/step-up.ts'

const ITEMS = '/api/admin/gifts/items'
type How = Pick<Sensitive, 'failed' | 'again' | 'isDone'>

/** All of them, in the shop or not. */
export const fetchItems = () => window.AdminUtils!.adminFetch<AdminGiftItem[]>(ITEMS)

/**
 * A refusal shows its readable message here, not the raw detail.
 */
const write = (path: string, more: Omit<Sensitive, 'by'>) =>
  sendSensitive<Partial<AdminGiftItem>>(path, { by: 'message', ...more })

export const createItem = (body: AdminGiftItemWrite, how: How) => write(ITEMS, { body, ...how })
export const changeItem = (id: number, body: Partial<AdminGiftItemWrite>, how: How) =>
  write(`${ITEMS}/${id}`, { method: 'PATCH', body, ...how })
export const disableItem = (id: number, how: How) => write(`${ITEMS}/${id}`, { method: 'DELETE', ...how })
