import { Button } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { useFileChooser } from '#kit/fields/useFileChooser.tsx'
import { DownloadIcon, UploadIcon } from '#locale/brivokUiIcons.ts'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { downloadImportTemplate, importCatalogCsv } from './catalogImport.ts'

const confirmImport = (message: string) =>
  confirmDialog({ title: 'Revisá el archivo', message, confirm: 'Importar así' })

export function ImportCard({ writes }: { writes: Writes }) {
  const importFile = (file: File) =>
    writes.run(
      'import',
      () => importCatalogCsv(file, confirmImport),
      (outcome) => outcome,
    )
  const { chooser, choose } = useFileChooser('.csv,text/csv', importFile)

  return (
    <TitledCard
      title="Importar catálogo CSV"
      description="Traé productos desde Excel o tu ERP. Los SKU existentes se actualizan sin duplicar."
    >
      <div className="m-4.5 mt-2 flex flex-1 flex-wrap content-center items-center justify-center gap-2 rounded-control bg-soft p-4">
        <Button onClick={downloadImportTemplate}>
          <DownloadIcon />
          Modelo CSV
        </Button>
        <WriteButton variant="dark" writes={writes} name="import" busyLabel="Importando…" onClick={choose}>
          <UploadIcon />
          Subir CSV
        </WriteButton>
        {chooser}
      </div>
    </TitledCard>
  )
}
