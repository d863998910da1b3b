/** The code of each dialog, by the rule for their names. */
export const dialogViews = Object.values(
  import.meta.glob(['../**/*Dialog.vue', '../**/*Editor.vue', '!../core/dialogs/EditorDialog.vue', '!../gallery/**']),
)
