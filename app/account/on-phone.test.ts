/*
 * Checks two things that a phone does through its plugins: asking before a deletion and writing
 * the export file. One object, `phone`, stands in for whatever plugin is asked for, so its fakes
 * record what the app hands over.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, test, vi } from 'vitest'

const phone = {
  showActions: vi.fn(),
  writeFile: vi.fn(),
  impact: async () => {},
  notification: async () => {},
}
vi.mock('../native/phone.ts', () => ({
  isNative: () => true,
  platform: () => 'ios',
  hasPlugin: () => true,
  plugin: () => phone,
}))
const { useDestructiveConfirm } = await import('../native/confirm.ts')
const { default: ExportSheet } = await import('./ExportSheet.vue')

const show = vi.fn()
const get = vi.fn()
beforeEach(() => {
  vi.stubGlobal('ToastUtils', { show: show.mockReset() })
  vi.stubGlobal('ApiUtils', { get: get.mockReset() })
})

// Index 0 is the destructive button. Another index, or an action sheet that fails to open, must
// leave `act` uncalled.
it.each([
  ['the first answer', async () => ({ index: 0 }), 1],
  ['the second one', async () => ({ index: 1 }), 0],
  ['no sheet', () => Promise.reject(new Error('not now')), 0],
])('deletes only upon a yes: %s', async (_, answer, runs) => {
  phone.showActions.mockImplementation(answer)
  const act = vi.fn()
  await useDestructiveConfirm().showDestructive({ title: 'Delete', destructive: 'Delete' }, act)
  expect(act).toHaveBeenCalledTimes(runs)
})

test('a copy of one’s data lies in the folder itself; one that could not be written is not told as saved', async () => {
  const sheet = mount(ExportSheet, { props: { modelValue: true }, global: { stubs: { teleport: true } } })
  await flushPromises()
  // Returns the path that the latest write was given, even if that write failed, so the name can
  // be checked in both cases.
  const save = async (filename?: string) => {
    get.mockResolvedValue({ data: { a: [1] }, filename })
    await sheet.get('form').trigger('submit')
    await flushPromises()
    return phone.writeFile.mock.lastCall![0].path
  }
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Only the first write fails; the second save falls back to the plain fake and succeeds.
  phone.writeFile.mockRejectedValueOnce(new Error('full'))
  expect(await save('../../notes.json')).toBe('notes.json')
  expect(show.mock.lastCall![0]).toBe('Could not save the file. Please check storage and try again.')
  // After a failure the sheet stays open, so the same form can be submitted again below.
  expect(sheet.emitted('update:modelValue')).toBeUndefined()
  expect(await save()).toBe('my-lumora-data.json')
  // Only the content of `data` is written, indented by two spaces, without the answer's wrapper.
  expect(phone.writeFile.mock.lastCall![0].data).toBe('{\n  "a": [\n    1\n  ]\n}')
  expect(sheet.emitted('update:modelValue')).toEqual([[false]])
})
