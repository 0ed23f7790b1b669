import { useNavigate } from 'react-router'
import { useIsMounted } from '#base/useIsMounted.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { TemplateRecord } from '#core/api/boardRecords.ts'
import { path } from '#core/api/path.ts'
import type { StaleKeys } from '#core/cacheKeys.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { useMenuModules } from '#kit/menuModules.ts'
import { closeMobileNav } from '#kit/navStore.ts'
import { templateTexts } from '#locale/texts/templates.ts'
import { useTexts } from '#locale/translate.ts'
import type { GalleryModule } from './galleryEntries.ts'

/** Puts a module or a template into the menu, closes the gallery and opens the new page. One at a time. */
export function useAdding(close: () => void) {
  const t = useTexts(templateTexts)
  const navigate = useNavigate()
  const isMounted = useIsMounted()
  const menu = useMenuModules()
  const action = useAction()

  async function add(name: string, task: () => Promise<string>, refresh?: StaleKeys) {
    let address = ''
    const run = async () => {
      address = await task()
    }
    if (!(await action.run(run, { name, refresh, fallback: t('tpl.add_failed') })) || !isMounted()) return
    close()
    closeMobileNav()
    void navigate(address)
  }

  return {
    error: action.error,
    dismiss: action.dismiss,
    module: ({ id, to }: GalleryModule) => ({
      inMenu: menu.tiene(id),
      adding: action.running === `builtin:${id}` || menu.guardando,
      onAdd: () => add(`builtin:${id}`, () => menu.agregar(id).then(() => to)),
    }),
    template({ id }: TemplateRecord) {
      const install = async () => path`/s/${(await apiClient.installTemplate(id)).seccion.id}`
      return { adding: action.running === `tpl:${id}`, onAdd: () => add(`tpl:${id}`, install, ['board', 'templates']) }
    },
  }
}

export type Adding = ReturnType<typeof useAdding>
