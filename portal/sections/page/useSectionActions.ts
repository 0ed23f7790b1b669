/*
 * Provides the two actions of the section menu, saving as a template and deleting. Each asks the
 * user first, then sends its request through its own `useAction`, so that the progress and result
 * of one do not overwrite those of the other.
 */
import { useRef } from 'react'
import { useNavigate } from 'react-router'
import { useIsMounted } from '#base/useIsMounted.ts'
import { asList } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { SectionRecord } from '#core/api/boardRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { promptDialog } from '#kit/dialogs/confirmDialog.ts'
import { confirmSectionDeletion } from '#kit/sections/confirmSectionDeletion.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { useTexts } from '#locale/translate.ts'

export function useSectionActions() {
  const t = useTexts(boardTexts)
  const navigate = useNavigate()
  const isMounted = useIsMounted()
  const saving = useAction()
  const deleting = useAction()
  /**
   * The template description that the user typed, kept after a failed save, so that the next dialog can show it again.
   */
  const unsaved = useRef<string>(undefined)

  async function saveAsTemplate({ id }: SectionRecord) {
    const dialog = { message: t('board.tpl_desc'), confirm: t('board.tpl_save'), initial: unsaved.current }
    // A cancelled dialog and a description of only spaces both end here without a request. A
    // description kept from an earlier failure then remains for the next attempt.
    const descripcion = (await promptDialog({ ...dialog, language: t.language }))?.trim()
    if (!descripcion) return
    const saved = await saving.run(() => apiClient.saveTemplate({ seccion: id, descripcion }), {
      refresh: ['templates'],
      // The response can list what was left out of the template. Two entries `A` and `B` appear in
      // the notice as `A; B`.
      notice({ se_quito }) {
        const removed = asList(se_quito).join('; ')
        return removed ? t('board.tpl_saved_without', { removed }) : t('board.tpl_saved')
      },
    })
    unsaved.current = saved ? undefined : descripcion
  }

  async function remove({ id, titulo }: SectionRecord) {
    if (!(await confirmSectionDeletion(titulo))) return
    const deleted = await deleting.run(() => apiClient.deleteSection(id), { refresh: ['board'] })
    // The user may have left the page while the request ran, and must not be pulled away from the
    // new one. `replace` keeps the deleted section out of the browser history.
    if (deleted && isMounted()) void navigate('/', { replace: true })
  }

  return { saving, deleting, saveAsTemplate, remove }
}

export type SectionActions = ReturnType<typeof useSectionActions>
