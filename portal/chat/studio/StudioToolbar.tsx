import type { StudioState } from '#conversations/studio.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { Segment, Segments } from '#kit/fields/Segments.tsx'
import { ArrowPathIcon, ChevronRightIcon, Squares2X2Icon } from '#locale/brivokUiIcons.ts'
import { studioTexts } from '#locale/texts/studio.ts'
import { useTexts } from '#locale/translate.ts'
import type { Device } from './StudioPreview.tsx'

const DEVICES: Device[] = ['escritorio', 'movil']

type Props = { studio: StudioState; device?: Device; onDevice: (device: Device) => void; onRefresh?: () => void }

/**
 * Shows what is being built and its version. Without `device`, hides the choice between the desktop and the phone view.
 */
export function StudioToolbar({ studio, device, onDevice, onRefresh }: Props) {
  const t = useTexts(studioTexts)
  return (
    <div className="@container flex h-11 shrink-0 items-center gap-1.5 border-y pr-2.5 pl-4 text-note">
      <Squares2X2Icon className="size-4 shrink-0 text-muted" />
      <span className="flex @max-md:hidden items-center gap-1 text-muted max-sm:hidden">
        {t('studio.sections')}
        <ChevronRightIcon className="size-3.5" />
      </span>
      <h2 className="truncate font-semibold">{studio.titulo}</h2>
      <Pill className="figures mr-auto shrink-0">v{studio.iteracion}</Pill>
      {device && (
        <Segments label={t('studio.device')} className="shrink-0">
          {DEVICES.map((each) => (
            <Segment key={each} pressed={each === device} onClick={() => onDevice(each)}>
              {t(`studio.${each}`)}
            </Segment>
          ))}
        </Segments>
      )}
      {onRefresh && (
        <IconButton label={t('studio.refresh')} title={t('studio.refresh')} onClick={onRefresh}>
          <ArrowPathIcon />
        </IconButton>
      )}
    </div>
  )
}
