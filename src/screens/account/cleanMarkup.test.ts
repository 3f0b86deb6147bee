/*
 * Mounts RichText.vue with pieces of markup and compares the inner HTML, character for character,
 * with what should be left. The first table holds markup that has to come through, unchanged or
 * tidied; the second holds scripts, foreign elements, attributes and addresses that have to vanish
 * while the text around them stays.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import RichText from './RichText.vue'

/** What the page gets to see; the comments are the framework's place marks. */
const cleaned = (markup: string) =>
  mount(RichText, { props: { markup } }).element.innerHTML.replace(/<!--.*?-->/g, '')

/**
 * Compared as text, so the attributes must stand in the order in which cleanElement hands them to
 * h().
 */
const link = (href: string, text: string) =>
  `<a href="${href}" target="_blank" rel="noopener noreferrer">${text}</a>`

// A row with undefined takes the default of `expected`, the markup itself, and so demands an
// unchanged result.
test.each([
  ['<p>Новый <b>план</b> зала<br>и</p><ul><li>стол</li></ul>', undefined],
  ['<a href="https://example.com/a?b=1">здесь</a>', link('https://example.com/a?b=1', 'здесь')],
  ['<img src="/upload/plan.png" alt="План">', undefined],
  ['<section><font color="red">текст</font></section>', 'текст'],
  ['2 &lt; 3 &amp; <i>4</i>', undefined],
  ['<b>не закрыт', '<b>не закрыт</b>'],
])('what belongs to a text stays: %s', (markup, expected = markup) => {
  expect(cleaned(markup)).toBe(expected)
})

// The parser decodes entities before an attribute is read, so `&#106;avascript:` is judged as
// `javascript:`. An escaped `&lt;img` is a text node from the start and is written out escaped
// again.
test.each([
  ['<script>steal()</script>а', 'а'],
  ['<ScRiPt src="https://evil.example/x.js"></sCrIpT>а', 'а'],
  ['<img src="x" onerror="steal()">а', 'а'],
  [
    '<img src="https://a.example/1.png" onload="steal()">',
    '<img src="https://a.example/1.png" alt="">',
  ],
  ['<img src="data:image/svg+xml,<svg onload=steal()>">а', 'а'],
  ['<p onclick="steal()" style="position:fixed" class="popup" id="app">а</p>', '<p>а</p>'],
  ['<a href="javascript:steal()">а</a>', 'а'],
  ['<a href=" java\nscript:steal()">а</a>', 'а'],
  ['<a href="&#106;avascript:steal()">а</a>', 'а'],
  ['<a href="data:text/html,<script>steal()</script>">а</a>', 'а'],
  ['<a href="//evil.example">а</a>', 'а'],
  ['<svg onload="steal()"><a href="https://a.example">x</a></svg>а', 'а'],
  ['<math><mi xlink:href="javascript:steal()">x</mi></math>а', 'а'],
  ['<iframe srcdoc="<script>steal()</script>"></iframe>а', 'а'],
  ['<form action="https://evil.example"><input name="password"><button>а</button></form>', 'а'],
  ['<style>body { display: none }</style>а', 'а'],
  ['<template><img src=x onerror=steal()></template>а', 'а'],
  ['&lt;img src=x onerror=steal()&gt;', '&lt;img src=x onerror=steal()&gt;'],
])('what could do harm goes: %s', (markup, expected) => {
  expect(cleaned(markup)).toBe(expected)
})
