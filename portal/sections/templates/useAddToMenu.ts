import { useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { useIsMounted } from '#base/useIsMounted.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { SectionRecord, TemplateRecord } from '#core/api/boardRecords.ts'
import { path } from '#core/api/path.ts'
import { boardQuery } from '#core/queries.ts'
import { type RunOptions, useAction } from '#kit/actions/useAction.ts'
import { useMenuModules } from '#kit/menuModules.ts'
import { closeMobileNav } from '#kit/navStore.ts'
import { templateTexts } from '#locale/texts/templates.ts'
import { useTexts } from '#locale/translate.ts'
import { type GalleryModule, hasSectionForTemplate } from './galleryEntries.ts'

/**
 * Adds a module or a template to the menu, closes the gallery and opens the new page. Clicks on other cards do nothing
 * until then.
 */
export function useAddToMenu(closeGallery: () => void) {
  const t = useTexts(templateTexts)
  const navigate = useNavigate()
  const cache = useQueryClient()
  const isMounted = useIsMounted()
  const menu = useMenuModules()
  const action = useAction()

  async function add(name: string, task: () => Promise<string>, options?: RunOptions<void>) {
    let url = ''
    const run = async () => {
      url = await task()
    }
    if (!(await action.run(run, { name, fallback: t('tpl.add_failed'), ...options })) || !isMounted()) return
    closeGallery()
    closeMobileNav()
    void navigate(url)
  }

  /**
   * Installs a template and returns the path of its section. If the response is lost, looks for the new section, so
   * that the user does not add it again.
   */
  async function installTemplate(template: TemplateRecord) {
    const before = cache.getQueryData(boardQuery.queryKey)
    const { seccion } = await apiClient.installTemplate(template.id, {}, async () => {
      const isNew = ({ id }: SectionRecord) => before?.every((section) => section.id !== id)
      const seccion = (await apiClient.board()).find(
        (section) => isNew(section) && hasSectionForTemplate(template, [section]),
      )
      return seccion && { seccion }
    })
    return path`/s/${seccion.id}`
  }

  return {
    error: action.error,
    dismiss: action.dismiss,
    moduleProps: ({ id, to }: GalleryModule) => ({
      inMenu: menu.tiene(id),
      adding: action.running === `builtin:${id}` || menu.guardando,
      onAdd: () => add(`builtin:${id}`, () => menu.agregar(id).then(() => to)),
    }),
    templateProps: (template: TemplateRecord) => ({
      adding: action.running === `tpl:${template.id}`,
      onAdd: () =>
        add(`tpl:${template.id}`, () => installTemplate(template), {
          refresh: ['board', 'templates'],
          advice: t('tpl.maybe_added'),
        }),
    }),
  }
}

export type AddToMenu = ReturnType<typeof useAddToMenu>
