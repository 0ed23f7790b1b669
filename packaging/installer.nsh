# The packager finds this file and the macro by their names.

# Removes the entry that "Abrir al iniciar Windows" creates. Electron names it after the program's id.
# An update runs the uninstaller too, and must keep the entry.
!macro customUnInstall
  ${ifNot} ${isUpdated}
    DeleteRegValue HKCU "Software\Microsoft\Windows\CurrentVersion\Run" "${APP_ID}"
    DeleteRegValue HKCU "Software\Microsoft\Windows\CurrentVersion\Explorer\StartupApproved\Run" "${APP_ID}"
  ${endIf}
!macroend
