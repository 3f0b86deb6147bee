/*
 * Sets the lint rules as a list of blocks in which a later block overrides an earlier one for the
 * files they both match. Shared presets come first, then the project's own rules, then exceptions
 * for particular folders, so the order of blocks matters.
 */
import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'
import layers from './scripts/layers.js'
import writes from './scripts/writes.js'

/**
 * The first object has nothing but ignores, which takes those folders out of linting altogether.
 * Beside files, as in the block on Date.now, ignores only narrows that one block, here to spare
 * the tests. The console exception must stay below the block that forbids the console.
 */
export default tseslint.config(
  { ignores: ['dist', 'node_modules', 'test-results', 'playwright-report', '.shots', '.bench'] },
  ...tseslint.configs.recommended,
  ...vue.configs['flat/recommended'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: tseslint.parser } },
  },
  {
    plugins: { project: { rules: { layers, writes } } },
    rules: {
      'project/layers': 'error',
      'project/writes': 'error',
      'no-console': ['error', { allow: ['warn', 'error'] }],
      eqeqeq: 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      // Prettier decides on the form of templates.
      'vue/html-self-closing': 'off',
      'vue/html-indent': 'off',
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      'vue/multi-word-component-names': 'off',
      'vue/one-component-per-file': 'off',
      'vue/no-reserved-component-names': 'off',
      'vue/require-default-prop': 'off',
    },
  },
  {
    files: ['src/screens/**', 'src/ui/**'],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: 'CallExpression[callee.object.name="Date"][callee.property.name="now"]',
          message: "A till's clock may be hours off: serverNow() or useServerNow() tell the time.",
        },
      ],
    },
  },
  {
    // Command-line tools and the sandbox speak through the console.
    files: ['scripts/**', 'sandbox/**', 'e2e/**'],
    rules: { 'no-console': 'off' },
  },
)
