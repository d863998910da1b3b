/** Lazy imports of all dialogs, found by their file names. */
export const dialogViews = Object.values(
  import.meta.glob(['../**/*Dialog.vue', '../**/*Editor.vue', '!../core/dialogs/EditorDialog.vue', '!../gallery/**']),
)
