"""Which names in the guide's documents lead nowhere: a lesson that points at a control, a thing or a recipe which isn't
there is never done, and an occasion which never comes is never told."""
import re

FOLDER = "assets/resources/PlayGuide/"
ISLANDS = ("rural", "risky", "outpost", "urban")  # have the common documents, too


def check(documents, code, expect):
    world = lambda name: documents[f"testservers/world/{name}.json"]

    def enum(name):
        bodies = (re.search(rf"enum class {name}\b[^{{;]*{{([^}}]*)}}", text) for text in code.values())
        return {entry.split("=")[0].strip().lower() for body in bodies if body for entry in body[1].split(",")}

    def kinds(folder):
        return {kind for path, text in code.items() if path.startswith(f"client/program/guide/{folder}")
                for kind in re.findall(r'^    \{"(\w+)",', text, re.M)}

    def is_path(path):
        """An object on a screen, by the names on the way there."""
        screen, *names = path.split("/")
        node = documents.get(f"assets/layouts/{screen}.json")
        for name in names:
            node = next((child for child in (node or {}).get("children", []) if nameOf(child) == name), None)
        return node is not None

    def nameOf(node):
        return node.get("name") or documents.get(f"assets/{node.get('use')}.json", {}).get("name")

    things = {kind for name in ("artifact", "natural", "animal") for kind in world(f"entity_types/{name}")}
    recipes, blueprints = world("assets/item/recipes"), world("assets/building/blueprints")
    skills = {skill for bundles in world("assets/skill/skills").values() for skill in bundles}
    tags = {tag for item in world("items").values() for tag in item["tags"]}
    categories = {made["category"] for made in [*recipes.values(), *blueprints.values()]}
    gauges = set(re.findall(r'SetGauge\(session, "(\w+)"', code["testservers/rules/SurvivalRules.cpp"]))
    memos = documents["assets/resources/localize/ko/memos.json"]
    known = {  # what a name can stand for: what there is, and what separates several
        "thing": (things, "|"), "tag": (tags, "[|&!() ]+"), "skill": (skills, None), "gauge": (gauges, None),
        "recipe": (recipes, None), "blueprint": (blueprints, None), "made": ({*recipes, *blueprints}, None),
        "made category": (categories, None), "touched": ({*blueprints, *world("gathering")}, None), "effect": (world("assets/survival/status_effects"), "|"),
        **{kind: (enum(name), "|") for kind, name in {
            "biome": "Biome", "category": "Category", "verb": "Interaction", "menu": "MenuType", "role": "Role",
            "calendar": "CategoryType", "place": "PointOfInterest", "map button": "ButtonType",
            "faction": "FactionType", "portrait": "ShowPortrait", "speaker": "NPCType"}.items()}}

    def names(place, kind, text):
        """Every name in a text has to be one of that kind."""
        there, separator = known[kind]
        for name in re.split(separator if separator and len(separator) > 1 else re.escape(separator or "\0"), text or ""):
            expect(not name or name in there or name.lower() in there, place, kind, name)

    occasions = {"collect_item": "tag", "craft_item": "tag", "no_item": "tag", "use_item": "tag", "find_animal": "thing",
                 "kill_animal": "thing", "find_immovable": "thing", "status_effect": "effect", "category_level_up": "category",
                 **{f"gauge_{level}": "gauge" for level in ("low_20", "low_50", "high_50", "high_80")}}
    asked = {"build": "blueprint", "build_complete": "blueprint", "craft": "recipe", "learn_skill": "skill",
             "view_skill_list": "category", "category_level_up": "category", "do_interaction": "verb", "hunt": "thing",
             "menu_button": "menu", "gauge_fill": "gauge", "gauge_empty": "gauge", "status_effect": "effect",
             "sailing": "role", "sailing_recommended_region": "role", "find_animal": "thing", "find_biome": "biome",
             "find_immovable": "thing", "event_reward": "calendar", "interact": "touched"}
    arrows = {"biome": "biome", "natural": "thing", "immovable": "thing", "nearest_poi": "place"}
    hands = {("select_menu", "id"): "menu", ("item_select", "id"): "tag", ("interaction", "param"): "thing",
             ("interaction_button", "id"): "verb", ("select_recipe", "id"): "made", ("select_category", "id"): "made category",
             ("select_skill", "id"): "skill", ("select_island", "id"): "role", ("select_button", "id"): "map button"}
    hands_of = {("skill", "select_category", "id"): "category", ("event", "get_reward", "id"): "calendar",
                ("context_action", "current", "id"): "verb"}
    phases = {phase for phase, _ in hands} | {phase for _, phase, _ in hands_of} | {"select_slot", "select_item", "click_emoticon"}

    def check_event(place, event):
        names(place, "faction", event.get("faction"))
        names(place, "faction", event.get("activate_faction"))
        names(place, "portrait", event.get("portrait"))
        names(place, "speaker", event.get("npc_type"))
        for path in [*event.get("highlight", []), event.get("spotlight", {}).get("id")]:
            expect(not path or is_path(path), place, "control", path)
        for made in event.get("making_new", []):
            names(place, *made.split("/"))
        memo = event.get("survival_memo")
        expect(not memo or f"#survival_memo_{memo}" in memos, place, "memo", memo)
        for todo in event.get("todos", []):
            kind, wanted = todo["type"], todo.get("id", "")
            expect(kind in kinds("todos"), place, "kind of to-do", kind)
            if kind == "click_button":
                expect(is_path(wanted), place, "control", wanted)
            elif kind in asked:
                names(place, asked[kind], wanted.split(":")[0])
            names(place, "tag", todo.get("tag"))
            for tag in todo.get("filters", {}):
                names(place, "tag", tag)
        for target in event.get("helper", []):
            kind, wanted = target["type"], target.get("id", "")
            if kind in arrows:
                names(place, arrows[kind], wanted)
            elif kind == "tooltip":
                expect(is_path(wanted), place, "control", wanted)
            elif kind == "click":
                expect(wanted in kinds("pointing"), place, "kind of hand", wanted)
                for phase, parameter in target.get("click_targets", {}).items():
                    expect(phase in phases, place, "phase of a hand", phase)
                    for field, name in parameter.items():
                        if meant := hands_of.get((wanted, phase, field), hands.get((phase, field))):
                            names(place, meant, str(name).split(":")[0])
            else:
                expect(kind == "tile", place, "kind of pointer", kind)

    document = lambda island, what: documents.get(f"{FOLDER}{island}_play_guide_{what}.json", {})
    for island in ("common", "tutorial", "safehouse", *ISLANDS):
        also = "common" if island in ISLANDS else island
        flows = {**document(also, "flow"), **document(island, "flow")}
        events = {**document(also, "event"), **document(island, "event")}
        todos = {f"{name}." + (todo.get("name") or "_".join(filter(None, (todo["type"], todo.get("id"), todo.get("tag")))))
                 for name, event in events.items() for todo in event.get("todos", [])}
        for name, flow in document(island, "flow").items():
            place, kind = f"{FOLDER}{island}: {name}", flow.get("type")
            expect(name == "normal_flow" or kind in kinds("conditions"), place, "occasion", kind)
            if kind in occasions:
                names(place, occasions[kind], flow.get("param", "").split(":")[0])
            for event in flow["flow"]:
                expect(event in events, place, "event", event)
        for name, event in document(island, "event").items():
            place = f"{FOLDER}{island}: {name}"
            check_event(place, event)
            expect(event.get("spawn_flow") in (None, *flows), place, "flow", event.get("spawn_flow"))
            expect(event.get("touch_todo") in (None, *todos), place, "to-do", event.get("touch_todo"))
            played = {step for flow in flows.values() for step in flow["flow"]}
            expect(island == "common" or name in played, place, "event that no flow plays", name)
    played = {step for island in ("common", *ISLANDS) for flow in document(island, "flow").values() for step in flow["flow"]}
    for name in document("common", "event"):
        expect(name in played, f"{FOLDER}common", "event that no flow plays", name)
