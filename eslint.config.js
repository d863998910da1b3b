import js from '@eslint/js'
import vue from 'eslint-plugin-vue'
import { defineConfig } from 'eslint/config'
import ts from 'typescript-eslint'

/** Each folder may use those before it; what lies above comes through a module's table or the opener of a dialog. */
const layers = ['device', 'core', 'components', 'groups', 'users', 'contacts', 'items', 'notifications', 'calls', 'requests', 'modules', 'shell', 'login', 'pdfViewer']

const downwards = layers.map((layer, index) => ({
  files: [`app/${layer}/**`],
  ignores: ['**/*.test.ts'],
  rules: {
    '@typescript-eslint/no-restricted-imports': ['error', {
      patterns: [{
        regex: `^@/(${layers.slice(index + 1).join('|')})/(?!.*Modal$)`,
        message: 'Imports go downwards: move it to a lower folder, or let the module offer it in its table.',
        allowTypeImports: true,
      }],
    }],
  },
}))
/** The types of the page know all that today's browsers do. */
const tooNew = [
  ['AbortSignal', 'any'],
  ['URL', 'canParse'],
  ['URL', 'parse'],
  [undefined, 'bytes'],
  [undefined, 'checkVisibility'],
  [undefined, 'showPopover'],
  [undefined, 'startViewTransition'],
].map(([object, property]) => ({ object, property, message: 'The oldest browsers in the README lack it.' }))

const silentIcon = 'No screen reader hears of a q-icon. One that says something is a TellingIcon.'
const named = '[name=/^(aria-label|role|title)$/]'

export default defineConfig(
  { ignores: ['dist', 'android', 'ios', 'test-results', 'playwright-report', '*.js', 'scripts/*.js'] },
  js.configs.recommended,
  ts.configs.recommendedTypeChecked,
  vue.configs['flat/recommended'],
  {
    languageOptions: {
      parserOptions: { parser: ts.parser, projectService: true, extraFileExtensions: ['.vue'], tsconfigRootDir: import.meta.dirname },
    },
    rules: {
      'no-undef': 'off',
      // These cannot see into a .vue file; vue-tsc can.
      '@typescript-eslint/no-unsafe-argument': 'off',
      '@typescript-eslint/no-unsafe-assignment': 'off',
      '@typescript-eslint/no-unsafe-call': 'off',
      '@typescript-eslint/no-unsafe-member-access': 'off',
      '@typescript-eslint/no-unsafe-return': 'off',
      '@typescript-eslint/switch-exhaustiveness-check': 'error',
      'no-console': ['error', { allow: ['warn', 'error'] }],
      'vue/block-order': ['error', { order: ['script', 'template', 'style'] }],
      'vue/max-attributes-per-line': 'off',
      'vue/multi-word-component-names': 'off',
      // What a frame gets to work on, such as an editor with its draft, it may change.
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      'vue/no-restricted-syntax': [
        'error',
        { selector: `VElement[name=/^q-?icon$/] > VStartTag > VAttribute > VIdentifier.key${named}`, message: silentIcon },
        { selector: `VElement[name=/^q-?icon$/] > VStartTag > VAttribute > VDirectiveKey > VIdentifier.argument${named}`, message: silentIcon },
        { selector: 'VElement[name=/^q-?icon$/] > VElement', message: silentIcon },
      ],
      'vue/no-v-html': 'error',
      'vue/require-default-prop': 'off',
      'vue/singleline-html-element-content-newline': 'off',
    },
  },
  ...downwards,
  { files: ['app/**'], ignores: ['**/*.test.ts'], rules: { 'no-restricted-properties': ['error', ...tooNew] } },
  // What belongs to a feature styles nothing but itself; only the shared frames and widgets lend their classes.
  { files: ['app/**/*.vue'], ignores: ['app/core/**', 'app/components/**'], rules: { 'vue/enforce-style-attribute': ['error', { allow: ['scoped'] }] } },
  // The one place that draws markup from outside, through the sanitiser.
  { files: ['app/core/markup/SafeMarkup.vue'], rules: { 'vue/no-v-html': 'off' } },
  { files: ['app/core/icons/TellingIcon.vue'], rules: { 'vue/no-restricted-syntax': 'off' } },
  // Command-line programs speak through the console.
  { files: ['scripts/**', 'platform/**'], rules: { 'no-console': 'off' } },
)
